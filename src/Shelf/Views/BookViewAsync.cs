namespace Pawnhollow.Shelf;

/// <summary>Shows one of its pages at a time.</summary>
public sealed class BookViewAsync : ViewAsync
{
    private List<ViewAsync> pages = [];

    public int CurrentPageIndex { get; private set; }

    /// <summary>Setting it neither changes <see cref="CurrentPageIndex"/> nor shows or hides a page.</summary>
    public IReadOnlyList<ViewAsync> Pages
    {
        get => pages;
        set
        {
            pages = [.. value];
            BookChanged.Raise();
        }
    }

    /// <summary>Raised when <see cref="Pages"/> is set.</summary>
    public event Action? BookChanged;

    /// <summary>Raised with the index of a page before it is shown.</summary>
    public event Action<int>? PageVisible;

    /// <summary>
    /// Raised with the index of a page before <see cref="SetIndex"/> hides it. Not raised for pages that are hidden with the book.
    /// </summary>
    public event Action<int>? PageInvisible;

    /// <summary>Hides the current page, then shows the given one. Ignores an invalid index.</summary>
    public async Task SetIndex(int index)
    {
        if (index < 0 || index >= pages.Count) return;
        var (page, before) = (pages[index], CurrentPageIndex);
        CurrentPageIndex = index;
        // Pages may have been replaced by a shorter list.
        if (before < pages.Count)
        {
            PageInvisible.Raise(before);
            await pages[before].AnimateVisible(false);
        }
        // Another call may have turned the page meanwhile, or Pages may have been replaced.
        if (CurrentPageIndex != index || !pages.Contains(page)) return;
        PageVisible.Raise(index);
        await page.AnimateVisible(true);
    }

    /// <summary>Hiding the book hides its pages too. Showing it shows no page: call <see cref="SetIndex"/>.</summary>
    protected override Task Play(bool visible) =>
        visible ? base.Play(true) : All([base.Play(false), .. pages.Select(page => page.AnimateVisible(false))]);
}
