namespace Pawnhollow.Core;

/// <summary>Wraps a text, because the values in a storage file are JSON objects.</summary>
[Stored("StringWrapper")]
public sealed class StringWrapper
{
    [Stored("wrapped")] public string Wrapped { get; set; } = "";
}
