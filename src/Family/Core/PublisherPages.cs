using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Opens pages of the maker in the browser, in the language that is spoken here.</summary>
public sealed class PublisherPages(NavigationLock ways, ParentGate gate, Browser browser, LocaleManager locales, Screens screens, BackendSettings backend)
{
    /// <summary>Where they lie.</summary>
    public FamilyPages Addresses => backend.Addresses.Pages;

    /// <summary>Opens a page for grown-ups: a gate keeps small children from it.</summary>
    public Task OpenForGrownUps(string address) => ways.Go(async () =>
    {
        if (await gate.AskYearOfBirth()) await Open(address);
    });

    /// <summary>Opens a page for a parent who has come through a gate. When that does not work the parent is told, and it ends with false.</summary>
    /// <param name="address">Where it lies.</param>
    /// <param name="id">What of all that lies there is wanted, if the page has a query for it.</param>
    public async Task<bool> Open(string address, string? id = null)
    {
        if (await browser.Open(AddressIn(locales.CurrentLocaleUI.CultureName, address, id))) return true;
        await screens.Ask(LoginDialogs.NoPage(address));
        return false;
    }

    /// <summary>The address of a page in a language. The identifier of what is wanted ends the query, and a place on the page stays behind that.</summary>
    public static string AddressIn(string language, string address, string? id = null)
    {
        var end = address.IndexOf('#') is >= 0 and var mark ? mark : address.Length;
        var wanted = id is null ? "" : $"&id={Uri.EscapeDataString(id)}";
        return $"{address[..end]}{(address[..end].Contains('?') ? '&' : '?')}lang={Uri.EscapeDataString(language)}{wanted}{address[end..]}";
    }
}
