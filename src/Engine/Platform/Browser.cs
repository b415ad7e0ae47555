namespace Pawnhollow.Engine;

/// <summary>Opens web pages and mail addresses in the system's default program. The window sets <see cref="Opener"/>.</summary>
public sealed class Browser(Log log, Clock clock)
{
    /// <summary>A second tap within this time counts as a double click, in seconds.</summary>
    private const double DoubleClick = 1;

    private static readonly string[] AllowedSchemes = [Uri.UriSchemeHttp, Uri.UriSchemeHttps, Uri.UriSchemeMailto];

    private (string Address, double Time) last = ("", double.NegativeInfinity);

    /// <summary>
    /// Asks the system to open an address and returns true if it did. May be slow, because it does not block the game. If null, nothing
    /// opens.
    /// </summary>
    public Func<string, bool>? Opener { get; set; }

    /// <summary>
    /// Opens a web page or a mail address. Returns false if the address is not allowed or the system can't open it.
    /// True does not guarantee that a page appeared, so show the address as well. A double click opens only one page.
    /// </summary>
    public async Task<bool> Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || !AllowedSchemes.Contains(uri.Scheme))
        {
            log.Error(
                $"\"{address.Split('?', '#')[0]}\" can't be opened: expected an address that begins with {string.Join(", ", AllowedSchemes)}.");
            return false;
        }
        // Second tap of a double click: the call of the first tap returns the result.
        if (last.Address == address && clock.RealTime - last.Time < DoubleClick) return true;
        last = (address, clock.RealTime);
        if (Opener is { } open && await Work(() => open(uri.AbsoluteUri))) return true;
        last = ("", double.NegativeInfinity);
        log.Warn($"The system opened no program for {uri.Scheme}://{uri.Host}.");
        return false;
    }
}
