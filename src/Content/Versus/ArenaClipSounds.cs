namespace Pawnhollow.Content;

/// <summary>
/// Plays steps in a match as on the ground of its arena, and lowers the sounds of the watching creatures until the match has a result.
/// </summary>
internal sealed class ArenaClipSounds(BoardClipSounds sounds, MultiplayerSettings settings, MultiplayerController controller) : IClipSoundPlayer
{
    private const string Step = "step";
    private const float Softness = 0.4f;

    public void Play(ClipSoundEvent sound, GameObject source)
    {
        if (sound.Method == Step) sound = sound with { Method = settings.Arena.Tile.Name.Split('/')[^1] };
        if (controller.IsPlaying && source.FindAbove<DecorationView>() is not null) sound = sound with { Volume = sound.Volume * Softness };
        sounds.Play(sound, source);
    }
}
