namespace Pawnhollow.Core;

/// <summary>A text among the objects of a storage.</summary>
[Stored("StringWrapper")]
public sealed class StringWrapper
{
    [Stored("wrapped")] public string Wrapped { get; set; } = "";
}
