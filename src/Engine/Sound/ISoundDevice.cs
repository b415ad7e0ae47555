namespace Pawnhollow.Engine;

/// <summary>Output for sounds: audio hardware, or <see cref="SilentDevice"/> if there is none.</summary>
public interface ISoundDevice
{
    /// <summary>Starts a sound and returns immediately. Slow work such as decoding must run on another thread.</summary>
    /// <param name="sound">The sound to play.</param>
    /// <param name="volume">0 to 1.</param>
    /// <param name="balance">-1 (left only) to 1 (right only).</param>
    /// <param name="loop">Repeats the sound without a gap.</param>
    /// <param name="from">Start position in seconds.</param>
    IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from = 0);
}
