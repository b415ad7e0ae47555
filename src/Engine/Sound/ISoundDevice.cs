namespace Pawnhollow.Engine;

/// <summary>What makes sounds audible: the loudspeakers, or nothing at all.</summary>
public interface ISoundDevice
{
    /// <summary>Begins at once and comes back at once; whatever takes time happens elsewhere.</summary>
    /// <param name="sound">What to play.</param>
    /// <param name="volume">From 0 to 1.</param>
    /// <param name="balance">From -1, only on the left, to 1, only on the right.</param>
    /// <param name="loop">Over and over, without a seam.</param>
    /// <param name="from">How many seconds of it have passed already.</param>
    IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from = 0);
}
