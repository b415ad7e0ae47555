using System.Globalization;

namespace Pawnhollow.Engine;

/// <summary>Settings with which a <see cref="Game"/> is created.</summary>
public sealed record GameSettings
{
    /// <summary>Folder for saves, settings and logs. Tests use a folder of their own.</summary>
    public required string DataFolder { get; init; }

    /// <summary>Folder of the asset files that are installed with the program.</summary>
    public string AssetsFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>
    /// Folder for caches that make the next start faster. Its files can be deleted at any time. Null for no caches on disk.
    /// </summary>
    public string? CacheFolder { get; init; }

    /// <summary>
    /// Folder for the user's encryption key, apart from the data that it decrypts. If it is null, secrets are stored unencrypted, except on
    /// Windows, which manages the key itself.
    /// </summary>
    public string? KeyFolder { get; init; }

    /// <summary>Seed of all random numbers. The same seed and the same input give the same frames.</summary>
    public int Seed { get; init; } = Environment.TickCount;

    /// <summary>Source of the date and the time of day. Tests can replace it.</summary>
    public TimeProvider Calendar { get; init; } = TimeProvider.System;

    /// <summary>Runs background work on the main thread, so that a test gets the same frames each time.</summary>
    public bool RunsSynchronously { get; init; }

    /// <summary>Language of the device.</summary>
    public CultureInfo Language { get; init; } = CultureInfo.CurrentUICulture;

    /// <summary>Command-line arguments for the game itself, such as the link that opened it.</summary>
    public IReadOnlyList<string> Arguments { get; init; } = [];

    /// <summary>Functions that fill the catalogue and bind the services of the whole game.</summary>
    public IReadOnlyList<Action<Game>> Installers { get; init; } = [];
}
