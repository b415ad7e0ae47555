using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>The pages of the school, which open in the browser. Where no browser opens, the user is shown the address.</summary>
public sealed class WebPages(ServiceAddresses addresses, SchoolSettings settings, Browser browser, Screens screens)
{
    /// <summary>On which teachers and parents look after their classes.</summary>
    public string Classes => $"{addresses.School.Host}/{settings.ImportPath}";

    /// <summary>On which a user changes what the school knows of him.</summary>
    public string Account => addresses.School.Host + "/users/edit";

    /// <summary>What teachers can do with the game; empty where nobody has written it.</summary>
    public string TeacherGuide => addresses.School.TeacherGuide;

    public async Task Open(string address)
    {
        if (!await browser.Open(address)) await screens.Ask(LoginDialogs.NoPage(address));
    }
}
