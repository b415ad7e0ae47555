namespace Pawnhollow.Family;

/// <summary>The icons of the family's games: those that ship, until newer ones have come.</summary>
public sealed class TivoroAppsIconsHolder(Catalogue content) : IDisposable
{
    private const string Fallback = "apps/present";

    private readonly Dictionary<TivoroAppType, Picture> newer = [];
    private readonly List<Picture> owned = [];

    /// <summary>A game has another icon from now on.</summary>
    public event Action<TivoroAppType>? Changed;

    /// <summary>Of a game that has none, a present.</summary>
    public Picture this[TivoroAppType type] => newer.GetValueOrDefault(type)
        ?? content.Get<Picture>(content.All<LaunchpadAppItem>().FirstOrDefault(app => app.AppType == type)?.AppIcon ?? Fallback);

    /// <summary>For as long as the game runs, to which the picture belongs from now on.</summary>
    public void Replace(TivoroAppType type, Picture icon)
    {
        owned.Add(icon);
        newer[type] = icon;
        Changed.Raise(type);
    }

    public void Dispose()
    {
        foreach (var icon in owned) icon.Dispose();
    }
}
