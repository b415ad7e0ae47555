using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>The board for grown-ups: account, children and language. It follows the list of children, also when another game or the server changes that.</summary>
public sealed class SettingsPageController : PaperSheet
{
    private const int Children = 1;
    private const int Language = 2;

    private IDisposable? subscription;

    /// <summary>Brings what is on the paper in line with the children.</summary>
    private Action? refresh;

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IProfileLanguage language = null!;
    [Inject] private readonly ExpectedChildren expected = null!;
    [Inject] private readonly ChildQuestions questions = null!;
    [Inject] private readonly ProfileCare care = null!;

    public SettingsPageController() : base("Settings")
    {
        AddTab("account", "profile", MakeAccount, "queen");
        AddTab("my-kids", "friend", MakeChildren);
        AddTab("language", "language", MakeLanguages, "knight");
    }

    protected override void Created()
    {
        base.Created();
        OpenTab(0);
        subscription = children.Subscribe(_ => Refresh());
        expected.Changed += Refresh;
        _ = Run(expected.Pursue);
    }

    protected override void Destroyed()
    {
        subscription?.Dispose();
        expected.Changed -= Refresh;
        base.Destroyed();
    }

    private void Refresh() => refresh?.Invoke();

    private AccountView MakeAccount()
    {
        refresh = null;
        return new AccountView(() => OpenTab(0));
    }

    private LanguageSelectionView MakeLanguages()
    {
        refresh = null;
        return new LanguageSelectionView(language.CultureName, name =>
        {
            language.CultureName = name;
            OpenTab(Language);
        });
    }

    private ProfileList MakeChildren()
    {
        var list = new ProfileList(children.Count > 3 ? 132 : 172, OpenProfileSettings, () => _ = Run(() => questions.Add("app settings")));
        refresh = Show;
        Show();
        return list;

        void Show() => list.Show(expected.Listed, children.Current?.Id, expected.IsFull);
    }

    private void OpenProfileSettings(string id)
    {
        if (expected.All.FirstOrDefault(one => one.ToListed().Id == id) is { } coming) _ = Run(() => questions.Forget(coming));
        if (children.Get(id) is not { } child) return;
        var (title, page) = (new Label(), new ProfileEditView(child, () => ChooseFace(child)));
        Open(title, page, ShowChildren);
        refresh = Show;
        Show();

        void Show()
        {
            // A parent may have deleted it on another device.
            if (!children.Contains(child)) ShowChildren();
            else title.Text = NameRule.Shorten(child.Nickname);
            page.Refresh();
        }
    }

    private void ChooseFace(IProfile child)
    {
        // A parent may delete it on another device meanwhile.
        refresh = () =>
        {
            if (!children.Contains(child)) ShowChildren();
        };
        Open(new Label().Says("new-child-face", NameRule.Shorten(child.Nickname)), new FaceChoice(child.Family.EmoteId, face =>
        {
            care.SetAvatar(child, face);
            OpenProfileSettings(child.Id);
        }), () => OpenProfileSettings(child.Id));
    }

    private void ShowChildren() => OpenTab(Children);
}
