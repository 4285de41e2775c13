/*
 * Carries the reason a packet was refused: encoding throws it, while decoding hands it to the
 * owner.
 */
namespace Net.Message;

public sealed class InvalidDataPackageException : Exception
{
    public InvalidDataPackageException()
    {
    }

    public InvalidDataPackageException(string message) : base(message)
    {
    }

    public InvalidDataPackageException(string message, Exception inner) : base(message, inner)
    {
    }
}
