namespace Pawnhollow.Engine;

/// <summary>Something to hear: an effect, the sea, a piece of music. Get it from the catalogue, by its path below assets/sounds.</summary>
public sealed class Sound
{
    /// <summary>In seconds: as short as a fade can be without a click.</summary>
    public const double ShortFade = 0.03;

    private readonly Func<Stream>? open;

    /// <summary>Fails when the file is missing or damaged, and says so.</summary>
    /// <param name="name">Names it in the log.</param>
    /// <param name="open">Opens the file, once for each time that it is played, in any thread.</param>
    public Sound(string name, Func<Stream> open)
    {
        Name = name;
        this.open = open;
        using var reader = Read();
        Length = reader.FrameCount / (double)reader.Rate;
    }

    /// <summary>One of which is known how long it is. Its file is opened when it is played.</summary>
    internal Sound(string name, Func<Stream> open, double length) => (Name, this.open, Length) = (name, open, length);

    private Sound(string name) => Name = name;

    public string Name { get; }

    /// <summary>In seconds.</summary>
    public double Length { get; }

    /// <summary>Stands in for a sound that is missing.</summary>
    public static Sound Silence(string name) => new(name);

    /// <summary>Its samples from the beginning. Dispose the reader.</summary>
    public SoundReader Read()
    {
        if (open is null) throw new InvalidOperationException($"The sound {Name} is missing.");
        var file = open();
        try
        {
            return SoundReader.Open(file);
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }
}
