using System.Net;
using System.Text.RegularExpressions;

namespace Pawnhollow.Tests;

/// <summary>Somebody with a browser, who signs in on the page that opens as the one he is told to be.</summary>
public sealed class BrowserDriver : IDisposable
{
    private readonly HttpClient browser = new(new SocketsHttpHandler { CookieContainer = new CookieContainer() });

    /// <summary>The name on the page. Without one he looks at the page and does nothing.</summary>
    public string Name { get; set; } = "";

    /// <summary>Of the last page.</summary>
    public string Address { get; private set; } = "";

    /// <summary>What the last page said.</summary>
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
