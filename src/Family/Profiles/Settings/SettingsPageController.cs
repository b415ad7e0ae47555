using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// The settings for adults: account, profiles and language. Follows the list of profiles, also when another game or the server changes it.
/// </summary>
public class SettingsPageController : SettingsSheet
{
    private const int Children = 1;
    private const int Language = 2;

    private IDisposable? subscription;

    /// <summary>Updates the last page that showed profiles, if it is still open.</summary>
    private Action? refresh;

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IProfileLanguage language = null!;
    [Inject] private readonly AccountOverview overview = null!;
    [Inject] private readonly ProfileDialogs dialogs = null!;
    [Inject] private readonly FamilyProfileEditor editor = null!;
    [Inject] private readonly FamilyLoginAccessController login = null!;

    public SettingsPageController() : base("Settings")
    {
        AddTab("profile", "account", () => new AccountView(), "queen");
        AddTab("friend", "my-kids", MakeChildren);
        AddTab("language", "language", MakeLanguages, "knight");
    }

    protected override bool IsAdultElsewhere => login.LoggingIn;

    protected override void OnCreated()
    {
        base.OnCreated();
        OpenTab(0);
        subscription = children.Subscribe(_ => refresh?.Invoke());
    }

    protected override void OnDestroyed()
    {
        subscription?.Dispose();
        base.OnDestroyed();
    }

    /// <summary>Updates a page whenever the profiles change, until another page takes its place.</summary>
    private void KeepUpdated(Element page, Action update) => refresh = () =>
    {
        if (page.IsAlive) update();
    };

    private LanguageSelectionView MakeLanguages() => new(language.CultureName, name =>
    {
        language.CultureName = name;
        OpenTab(Language);
    });

    private ProfileList MakeChildren()
    {
        var isLong = children.Count > 3;
        var list = new ProfileList(isLong ? 132 : 172, OpenProfileSettings, () => _ = Run(() => dialogs.Add("app settings")));
        KeepUpdated(list, Show);
        Show();
        return list;

        void Show()
        {
            // Make the faces smaller, so that the button that adds a child stays visible.
            if (children.Count > 3 != isLong) ShowChildren();
            else list.Show([.. children.Select(children.Describe)], children.Current?.Id, overview.IsFull);
        }
    }

    private void OpenProfileSettings(string id)
    {
        if (children.Get(id) is not { } child) return;
        var (title, page) = (new Label(), new ProfileEditView(child, () => ChooseFace(child)));
        Open(title, page, ShowChildren);
        KeepUpdated(page, Show);
        Show();

        void Show()
        {
            // Close the page of a profile that was deleted on another device.
            if (!children.Contains(child)) ShowChildren();
            else title.Text = NameValidator.Shorten(overview.NameOf(child));
            page.Refresh();
        }
    }

    private void ChooseFace(IProfile child)
    {
        var page = new AvatarPicker(child.Family.EmoteId, face =>
        {
            editor.SetAvatar(child, face);
            OpenProfileSettings(child.Id);
        });
        Open(new Label().Localized("NewProfile.Avatar", NameValidator.Shorten(child.Nickname)), page, () => OpenProfileSettings(child.Id));
        // Close the page if the profile is deleted on another device meanwhile.
        KeepUpdated(page, () =>
        {
            if (!children.Contains(child)) ShowChildren();
        });
    }

    private void ShowChildren() => OpenTab(Children);
}
