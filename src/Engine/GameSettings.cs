using System.Globalization;

namespace Pawnhollow.Engine;

/// <summary>What a game is told when it starts.</summary>
public sealed record GameSettings
{
    /// <summary>Where saves, settings and logs lie. Tests use a folder of their own.</summary>
    public required string DataFolder { get; init; }

    /// <summary>Where the files that ship lie.</summary>
    public string AssetsFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>
    /// Where things lie that make the next start quicker and can be deleted at any time. Without one, each start takes its time.
    /// </summary>
    public string? CacheFolder { get; init; }

    /// <summary>
    /// Where keys of this user lie, apart from all that they open. Without it, secrets lie in the data folder as they are. Windows has a place of its own.
    /// </summary>
    public string? KeyFolder { get; init; }

    /// <summary>The same seed and the same taps give the same frames.</summary>
    public int Seed { get; init; } = Environment.TickCount;

    /// <summary>Tells the date and the hour. Tests bring one that they can set.</summary>
    public TimeProvider Calendar { get; init; } = TimeProvider.System;

    /// <summary>Calculates in line what would run in another thread, so that a test sees the same frames each time.</summary>
    public bool RunsSynchronously { get; init; }

    /// <summary>What the device speaks.</summary>
    public CultureInfo Language { get; init; } = CultureInfo.CurrentUICulture;

    /// <summary>What stood behind the program's name, or the link that opened it.</summary>
    public IReadOnlyList<string> Arguments { get; init; } = [];

    /// <summary>Fills the catalogue and binds the services of the whole game.</summary>
    public IReadOnlyList<Action<Game>> Installers { get; init; } = [];
}
