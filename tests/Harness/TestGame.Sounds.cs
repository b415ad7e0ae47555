namespace Pawnhollow.Tests;

public sealed partial class TestGame
{
    /// <summary>The names of the played sounds, in order. They are silent, but last as long as usual.</summary>
    public IEnumerable<string> PlayedSoundNames => PlayedSounds.Select(playing => playing.Sound.Name);

    /// <summary>The played sounds with volume and position, and whether they are still playing.</summary>
    public IReadOnlyList<IPlayingSound> PlayedSounds => ((SilentDevice)Game.Sounds.Device).Played;
}
