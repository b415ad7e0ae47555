namespace Pawnhollow.Family;

/// <summary>Base class of the players for each film format. Plays one film from start to end.</summary>
public abstract class VideoPlayer(string address) : Group("Video")
{
    private double startedAt;

    public string Address => address;

    /// <summary>Duration in seconds.</summary>
    public abstract double Length { get; }

    public bool IsPlaying { get; private set; }

    /// <summary>Playback position in seconds.</summary>
    public double Elapsed => IsPlaying ? Game.Clock.RealTime - startedAt : 0;

    public Subtitles? Subtitles { get; init; }

    /// <summary>Plays the film and completes at its end.</summary>
    public async Task Play()
    {
        (startedAt, IsPlaying) = (Game.Clock.RealTime, true);
        try
        {
            await Show();
        }
        finally
        {
            IsPlaying = false;
        }
    }

    protected abstract Task Show();
}
