using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>
/// Opens the school's web pages, where users manage their accounts and classes; the game itself knows no passwords. If no browser opens,
/// the user is shown the address.
/// </summary>
public sealed class WebPages(ServiceAddresses addresses, SchoolSettings settings, Browser browser, Screens screens)
{
    /// <summary>Page on which teachers and parents manage their classes.</summary>
    public string Classes => $"{addresses.School.Host}/{settings.ImportPath}";

    /// <summary>Page on which users edit their account.</summary>
    public string Account => addresses.School.Host + "/users/edit";

    /// <summary>Guide to the game for teachers; empty if there is none.</summary>
    public string TeacherGuide => addresses.School.TeacherGuide;

    public async Task Open(string address)
    {
        if (!await browser.Open(address)) await screens.Ask(LoginDialogs.NoPage(address));
    }
}
