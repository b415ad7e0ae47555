using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Keeps a save in memory, and counts how often it was written.</summary>
internal sealed class InMemorySaveSerializer : ISaveSerializer
{
    public Save Save { get; private set; } = new();

    public int Times { get; private set; }

    /// <summary>Whether reading the save fails.</summary>
    public bool Fails { get; init; }

    public void Serialize(Save save)
    {
        Save = save;
        Times++;
    }

    public Save Deserialize() => Fails ? throw new IOException("no") : Save;
}
