namespace Pawnhollow.Engine;

/// <summary>Opens pages and letters in the program that the system has for them. The window lends it a way out.</summary>
public sealed class Browser(Log log, Clock clock)
{
    /// <summary>So long a second touch is that of a double click, in seconds.</summary>
    private const double DoubleClick = 1;

    private readonly HashSet<string> allowed = [Uri.UriSchemeHttp, Uri.UriSchemeHttps, Uri.UriSchemeMailto];
    private (string Address, double Time) last = ("", double.NegativeInfinity);

    /// <summary>
    /// How this system opens an address; true when it took it. It may take its time, since the game goes on meanwhile. Without one nothing opens.
    /// </summary>
    public Func<string, bool>? Opener { get; set; }

    /// <summary>Lets links to another app open it, such as "rabbits" for rabbits://. Only our own lists of apps may name one.</summary>
    public void Allow(string scheme) => allowed.Add(scheme.ToLowerInvariant());

    /// <summary>
    /// False when the address is none of the web, no mail address and leads to no known app, or when the system does not know what to
    /// do with it. True does not promise that a page came up, so show the address as well. A double click opens one page, not two.
    /// </summary>
    public async Task<bool> Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || !allowed.Contains(uri.Scheme))
        {
            log.Error(
                $"\"{address.Split('?', '#')[0]}\" can't be opened: expected an address that begins with {string.Join(", ", allowed)}.");
            return false;
        }
        // The first touch hears whether it works.
        if (last.Address == address && clock.RealTime - last.Time < DoubleClick) return true;
        last = (address, clock.RealTime);
        if (Opener is { } open && await Work(() => open(uri.AbsoluteUri))) return true;
        last = ("", double.NegativeInfinity);
        log.Warn($"The system opened no program for {uri.Scheme}://{uri.Host}.");
        return false;
    }
}
