namespace Pawnhollow;

/// <summary>Lets steps in a match sound as on the ground of its arena.</summary>
public sealed class ArenaClipSounds(BoardClipSounds sounds, MultiplayerSettings settings) : IClipSounds
{
    private const string Step = "step";

    public void Play(ClipSound sound, Thing source) =>
        sounds.Play(sound.Method == Step ? sound with { Method = settings.Arena.Tile.Name.Split('/')[^1] } : sound, source);
}
