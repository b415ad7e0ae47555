using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Opens the publisher's web pages in the browser, in the current language.</summary>
public sealed class PublisherPages(NavigationLock navigationLock, ParentGate gate, Browser browser, LocaleManager locales, Screens screens,
    BackendSettings backend)
{
    public FamilyPages Addresses => backend.Addresses.Pages;

    /// <summary>Opens a page for adults, behind the parental gate.</summary>
    public Task OpenForAdults(string address) => navigationLock.Go(async () =>
    {
        if (await gate.AskYearOfBirth()) await Open(address);
    });

    /// <summary>
    /// Opens a page for a parent who has passed the gate. Returns false if that fails, after showing the parent the address.
    /// </summary>
    /// <param name="id">Id of the wanted item, if the page has a query for it.</param>
    public async Task<bool> Open(string address, string? id = null)
    {
        if (await browser.Open(AddressIn(locales.CurrentLocaleUI.CultureName, address, id))) return true;
        await screens.Ask(LoginDialogs.NoPage(address));
        return false;
    }

    /// <summary>Returns the address of a page in a language. The id ends the query, and a fragment (#) stays behind it.</summary>
    public static string AddressIn(string language, string address, string? id = null)
    {
        var end = address.IndexOf('#') is >= 0 and var mark ? mark : address.Length;
        var wanted = id is null ? "" : $"&id={Uri.EscapeDataString(id)}";
        return $"{address[..end]}{(address[..end].Contains('?') ? '&' : '?')}lang={Uri.EscapeDataString(language)}{wanted}{address[end..]}";
    }
}
