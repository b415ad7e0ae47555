namespace Pawnhollow.Family;

/// <summary>Icons of the publisher's games: the built-in ones until newer ones are downloaded.</summary>
public sealed class TivoroAppsIconsHolder(Catalogue content) : IDisposable
{
    private const string Fallback = "apps/present";

    private readonly Dictionary<TivoroAppType, Picture> newer = [];
    private readonly List<Picture> owned = [];

    /// <summary>Raised when a game has a new icon.</summary>
    public event Action<TivoroAppType>? Changed;

    /// <summary>Returns the icon of a game, or a picture of a present if it has none.</summary>
    public Picture this[TivoroAppType type] => newer.GetValueOrDefault(type)
        ?? content.Get<Picture>(content.All<LaunchpadAppItem>().FirstOrDefault(app => app.AppType == type)?.AppIcon ?? Fallback);

    /// <summary>Sets a newer icon. Takes ownership of the picture, which is disposed when the game ends.</summary>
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
