namespace Pawnhollow.Tests;

public sealed partial class TestGame
{
    /// <summary>The names of all sounds that were played, in that order. Nobody hears them, but they take their time.</summary>
    public IEnumerable<string> Heard => Played.Select(playing => playing.Sound.Name);

    /// <summary>What was played, how loud and where, and whether it still is.</summary>
    public IReadOnlyList<IPlayingSound> Played => ((SilentDevice)Game.Sounds.Device).Played;
}
