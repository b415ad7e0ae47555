using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>Sheet that edits the name and the avatar of a profile. Returns null if it is closed or nothing was changed.</summary>
public sealed class ProfileEditorView : Sheet<ProfileEdit?>
{
    private const int LongestName = 40;

    private readonly TextField entry;
    private readonly AvatarButton button = new(width: 178, name: "chosen face") { IsChosen = true, Touchable = false };
    private readonly Button done;
    private readonly ProfileEdit original;

    /// <param name="name">The current name.</param>
    /// <param name="avatar">The current avatar.</param>
    public ProfileEditorView(string name, string avatar) : base("Editor", null)
    {
        button.Face = avatar;
        entry = new TextField(name, name: "name") { CharacterLimit = LongestName, FontSize = 32, IsCentred = true };
        done = new Button("answer-gold", "check", "", Finish, "done").Localized("Pebblecap.Profiles.Done");
        entry.Changed += _ => done.Locked = Name.Length == 0;
        entry.WhenEntered(done);
        done.Locked = Name.Length == 0;
        original = Current;
        Page.Holding(new Image("frame-message") { Solid = true }.Sized(560, 532).At(Anchor.Middle, 0, -10).Holding(
            button.At(Anchor.Top, 0, 68),
            new Button(icon: "left", clicked: () => Turn(-1)).At(Anchor.TopLeft, 44, 126),
            new Button(icon: "right", clicked: () => Turn(1)).At(Anchor.TopRight, 44, 126),
            entry.Sized(432, 72).At(Anchor.Top, 0, 298),
            done.Sized(432, 78).At(Anchor.Top, 0, 392),
            CreateCloseButton().At(Anchor.TopRight, -28, -22)));
    }

    /// <summary>Whether the close button keeps the changes, too.</summary>
    public bool ValidatesOnClose { get; init; }

    /// <summary>Whether only the avatar can be changed, because pupils may not rename themselves.</summary>
    public bool IsNameLocked { init => entry.Locked = value; }

    /// <summary>Input of the last try, which could not be sent.</summary>
    public ProfileEdit? Written
    {
        init
        {
            if (value is not null) (entry.Value, button.Face) = (value.Name, value.Avatar);
        }
    }

    /// <summary>The entered name without leading, trailing and repeated spaces.</summary>
    private string Name => string.Join(' ', entry.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));

    private ProfileEdit Current => new(Name, button.Face!);

    public override void RequestClose()
    {
        if (ValidatesOnClose) Finish();
        if (!IsClosing) base.RequestClose();
    }

    protected override Task AnimateIn()
    {
        if (!entry.Locked) entry.Select();
        return base.AnimateIn();
    }

    /// <summary>Escape always discards the changes.</summary>
    protected override void Escape() => base.RequestClose();

    protected override void OnTapOutside()
    {
        if (Current == original) base.OnTapOutside();
    }

    private void Turn(int by)
    {
        var all = Avatars.OfPupils.ToList();
        button.Face = all[(all.IndexOf(button.Face!) + by + all.Count) % all.Count];
        // The arrow keeps the focus of a user without a mouse, who wants to press it again.
        if (!entry.Locked && !Game.Input.Focus.IsShown) entry.RestoreFocus();
    }

    private void Finish()
    {
        if (Name.Length > 0) CloseWith(Current == original ? null : Current);
    }
}
