namespace Bench;

/// <summary>One measured subject. Every class of this assembly that implements it is found and run.</summary>
internal interface IBenchmark
{
    /// <summary>The word that chooses it on the command line.</summary>
    string Name { get; }

    /// <summary>Too long for the full run.</summary>
    bool OnlyByName => false;

    IEnumerable<Figure> Run();
}
