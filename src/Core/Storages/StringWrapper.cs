namespace Pawnhollow.Core;

/// <summary>A text as a value in a storage.</summary>
[Stored("StringWrapper")]
public sealed class StringWrapper
{
    [Stored("wrapped")] public string Wrapped { get; set; } = "";
}
