using Pawnhollow.Core;

namespace Pawnhollow.Shelf;

/// <summary>Opens a page in the browser, and waits until the user has come back and says so.</summary>
public sealed class BrowserDialog : Dialog<BrowserDialogResult>
{
    private readonly string address;

    [Inject] private readonly IAnalytics analytics = null!;

    /// <param name="address">Where the page lies. One can also type it, should no browser open.</param>
    public BrowserDialog(string address) : base("", [], BrowserDialogResult.ClosedByUser) => (this.address, Detail) = (address, address);

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("ok", Finish);
    }

    protected override Task AnimateIn()
    {
        analytics.LogEvent("Browser Dialog Shown");
        _ = Game.Browser.Open(address);
        return base.AnimateIn();
    }

    private void Finish()
    {
        analytics.LogEvent("Browser Dialog Closed");
        CloseWith(BrowserDialogResult.ClosedByUser);
    }
}
