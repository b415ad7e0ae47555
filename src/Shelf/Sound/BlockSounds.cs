using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Sounds of blocks numbered from 1 to 10: one for all blocks together, and several voices for each number.</summary>
public sealed class BlockSounds : Component
{
    /// <summary>Number of voices for each block from 1 to 10.</summary>
    private static readonly int[] Counts = [9, 4, 4, 5, 3, 5, 6, 4, 8, 6];

    /// <summary>Content paths of the voices, by block number from 1 to 10.</summary>
    public static IReadOnlyDictionary<int, string[]> Reactions { get; } = Counts.Index().ToDictionary(one => one.Index + 1,
        one => Enumerable.Range(1, one.Item).Select(voice => $"Sounds/block_{one.Index + 1:00}_reaction_{voice:00}").ToArray());

    public Sound? TogetherSound { get; init; }

    public float TogetherVolume { get; init; } = 0.1f;

    public float ReactionVolume { get; init; } = 0.05f;

    /// <summary>Plays the sound of all blocks together.</summary>
    public void PlaySound()
    {
        if (TogetherSound is null) Game.Log.Warn("m_BlockTogetherSound not defined");
        else Game.Sounds.PlayAt(Vector2.Zero, TogetherSound, TogetherVolume);
    }

    /// <summary>Plays a random one of the voices for this number.</summary>
    public void PlaySound(int number, Vector2 position)
    {
        if (!Reactions.TryGetValue(number, out var voices))
        {
            Game.Log.Error($"{number} doesn't exist. Using 1");
            voices = Reactions[1];
        }
        PlaySound(Game.Random.Pick(voices), position, ReactionVolume);
    }

    /// <summary>Plays a sound by its content path. Logs an error if it does not exist.</summary>
    public void PlaySound(string path, Vector2 position, float volume)
    {
        if (Game.Content.Find<Sound>(path) is { } sound) Game.Sounds.PlayAt(position, sound, volume);
        else Game.Log.Error($"{path} : does not exist");
    }
}
