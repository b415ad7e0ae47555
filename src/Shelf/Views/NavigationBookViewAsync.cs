namespace Pawnhollow.Shelf;

/// <summary>Buttons that turn the pages of a book. A button without a target page is hidden.</summary>
public sealed class NavigationBookViewAsync(BookViewAsync book, Button nextPageButton, Button previousPageButton, Button endBookButton)
    : ViewAsync
{
    /// <summary>Seconds during which further taps are ignored, so that a double tap turns only one page.</summary>
    private const double TapPause = 0.5;

    private double pausedUntil;
    private bool isPaused;

    /// <summary>Raised before the page turns. At the end of the book, <c>To</c> is -1 and the listener must close the book.</summary>
    public event Action<(int From, int To)>? PageChanged;

    public void NextPage() => Turn(1);

    public void PreviousPage() => Turn(-1);

    public void EndBook()
    {
        if (Game.Clock.RealTime >= pausedUntil) PageChanged.Raise((book.CurrentPageIndex, -1));
    }

    /// <summary>Unlocks the buttons, or locks them until the next call, for example while a page plays an animation.</summary>
    public void EnableButtons(bool interactable) => DisableButtons(interactable ? 0 : double.PositiveInfinity);

    /// <summary>Locks the buttons for a time, in seconds. They also look disabled.</summary>
    public void DisableButtons(double time)
    {
        pausedUntil = Game.Clock.RealTime + time;
        SetPaused(time > 0);
    }

    protected override void OnStarted()
    {
        nextPageButton.Clicked += NextPage;
        previousPageButton.Clicked += PreviousPage;
        endBookButton.Clicked += EndBook;
        book.BookChanged += Refresh;
        book.PageVisible += Refresh;
        book.PageInvisible += Refresh;
        Refresh();
    }

    protected override void Update()
    {
        if (isPaused && Game.Clock.RealTime >= pausedUntil) SetPaused(false);
    }

    protected override void OnDestroyed()
    {
        nextPageButton.Clicked -= NextPage;
        previousPageButton.Clicked -= PreviousPage;
        endBookButton.Clicked -= EndBook;
        book.BookChanged -= Refresh;
        book.PageVisible -= Refresh;
        book.PageInvisible -= Refresh;
    }

    private void Turn(int pages)
    {
        if (Game.Clock.RealTime < pausedUntil) return;
        DisableButtons(TapPause);
        var from = book.CurrentPageIndex;
        PageChanged.Raise((from, from + pages));
        _ = book.Run(() => book.SetIndex(from + pages));
    }

    private void SetPaused(bool paused) =>
        nextPageButton.Locked = previousPageButton.Locked = endBookButton.Locked = isPaused = paused;

    private void Refresh(int page) => Refresh();

    private void Refresh()
    {
        var (page, last) = (book.CurrentPageIndex, book.Pages.Count - 1);
        nextPageButton.GameObject.Active = page < last;
        previousPageButton.GameObject.Active = page > 0;
        endBookButton.GameObject.Active = page == last;
    }
}
