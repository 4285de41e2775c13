namespace Net.Message;

/// <summary>What a codec needs from its end of the link. It is called on the thread that decodes.</summary>
public interface ICodecOwner
{
    /// <summary>The class to decode that code into; null delivers the message as bytes only.</summary>
    Type? RecordTypeOf(int code);

    /// <summary>A record was skipped, or a damaged packet was dropped with all that was buffered behind it.</summary>
    void OnDecodeFault(Exception fault);

    /// <summary>The chunk has ended inside a packet.</summary>
    void OnBytesLeft(int count)
    {
    }
}
