namespace Pawnhollow.Shelf;

/// <summary>Shows one of its pages at a time.</summary>
public sealed class BookViewAsync : ViewAsync
{
    private List<ViewAsync> pages = [];

    public int CurrentPageIndex { get; private set; }

    /// <summary>Another list leaves the number of the page as it is, and shows and hides no page.</summary>
    public IReadOnlyList<ViewAsync> Pages
    {
        get => pages;
        set
        {
            pages = [.. value];
            BookChanged.Raise();
        }
    }

    /// <summary>It has other pages now.</summary>
    public event Action? BookChanged;

    /// <summary>The page of this number begins to come.</summary>
    public event Action<int>? PageVisible;

    /// <summary>The page of this number begins to go.</summary>
    public event Action<int>? PageInvisible;

    /// <summary>Turns to a page: the old one goes, then the new one comes. Without such a page nothing happens.</summary>
    public async Task SetIndex(int index)
    {
        if (index < 0 || index >= pages.Count) return;
        var (page, before) = (pages[index], CurrentPageIndex);
        CurrentPageIndex = index;
        // There may be fewer pages than before.
        if (before < pages.Count)
        {
            PageInvisible.Raise(before);
            await pages[before].AnimateVisible(false);
        }
        // The page may have been turned meanwhile, or the book exchanged.
        if (CurrentPageIndex != index || !pages.Contains(page)) return;
        PageVisible.Raise(index);
        await page.AnimateVisible(true);
    }

    /// <summary>Its pages go with it, but it comes without any: <see cref="SetIndex"/> shows one.</summary>
    protected override Task Play(bool visible) =>
        visible ? base.Play(true) : All([base.Play(false), .. pages.Select(page => page.AnimateVisible(false))]);
}
