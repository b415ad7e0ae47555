namespace Pawnhollow.Family;

/// <summary>Shows one film from its beginning to its end, whatever that is made of.</summary>
public abstract class VideoPlayer(string address) : Group("Video")
{
    private double startedAt;

    /// <summary>Where the film comes from.</summary>
    public string Address => address;

    /// <summary>In seconds.</summary>
    public abstract double Length { get; }

    public bool IsPlaying { get; private set; }

    /// <summary>How far it has come, in seconds.</summary>
    public double Elapsed => IsPlaying ? Game.Clock.RealTime - startedAt : 0;

    /// <summary>What is read with it, if anything is.</summary>
    public Subtitles? Subtitles { get; init; }

    /// <summary>Ends with the film.</summary>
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
