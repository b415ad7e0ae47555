namespace Pawnhollow.Engine;

/// <summary>A sound file: an effect, ambience or music. Get it from the catalogue by its path in assets/sounds.</summary>
public sealed class Sound
{
    /// <summary>Shortest fade without a click, in seconds.</summary>
    public const double ShortFade = 0.03;

    private readonly Func<Stream>? open;

    /// <summary>Reads the length of the file. Throws if the file is missing or damaged.</summary>
    /// <param name="name">Name for the log. Its folder, such as "music", selects the volume setting.</param>
    /// <param name="open">Opens the file. Called here and for each playback, on any thread.</param>
    public Sound(string name, Func<Stream> open)
    {
        Name = name;
        this.open = open;
        using var reader = Read();
        Length = reader.FrameCount / (double)reader.Rate;
    }

    /// <summary>Creates a sound of known length. Its file is opened only when it is played.</summary>
    internal Sound(string name, Func<Stream> open, double length) => (Name, this.open, Length) = (name, open, length);

    private Sound(string name) => Name = name;

    public string Name { get; }

    /// <summary>In seconds.</summary>
    public double Length { get; }

    /// <summary>Placeholder for a missing sound.</summary>
    public static Sound Silence(string name) => new(name);

    /// <summary>Returns a reader at the start of the sound. The caller must dispose it.</summary>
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
