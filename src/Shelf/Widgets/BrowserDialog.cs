namespace Pawnhollow.Shelf;

/// <summary>Opens a web page in the browser and waits until the user confirms the dialog.</summary>
public sealed class BrowserDialog : Dialog<BrowserDialogResult>
{
    private readonly string address;

    [Inject] private readonly IAnalytics analytics = null!;

    /// <param name="address">URL of the page. The dialog shows it too, so that the user can type it if no browser opens.</param>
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
