using System.Net;
using System.Text.RegularExpressions;

namespace Pawnhollow.Tests;

/// <summary>A simulated browser, which signs a given user in on the login page that the game opens.</summary>
public sealed class BrowserDriver : IDisposable
{
    private readonly HttpClient browser = new(new SocketsHttpHandler { CookieContainer = new CookieContainer() });

    /// <summary>The user to sign in, by the name on the page. If empty, the page is only loaded.</summary>
    public string Name { get; set; } = "";

    /// <summary>The address that the game opened last.</summary>
    public string Address { get; private set; } = "";

    /// <summary>The content of the last page.</summary>
    public string Page { get; private set; } = "";

    public Task Visit { get; private set; } = Task.CompletedTask;

    public bool Open(string address)
    {
        Address = address;
        Visit = Task.Run(async () =>
        {
            Page = WebUtility.HtmlDecode(await browser.GetStringAsync(address));
            var link = Regex.Match(Page, $"<a href=\"([^\"]+)\">{Name}</a>");
            if (Name.Length > 0 && link.Success) Page = await browser.GetStringAsync(new Uri(new Uri(address), link.Groups[1].Value));
        });
        return true;
    }

    public void Dispose() => browser.Dispose();
}
