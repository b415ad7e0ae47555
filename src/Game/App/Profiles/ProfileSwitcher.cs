namespace Pawnhollow;

/// <summary>
/// Shows the avatar of the active profile on its button, and opens the profile drawer. Hides the button if the profile is chosen elsewhere.
/// </summary>
public sealed class ProfileSwitcher : Component
{
    [Self] private readonly AvatarButton button = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileFile file = null!;
    [Inject] private readonly Screens screens = null!;

    /// <summary>Creates the button with this component.</summary>
    public static AvatarButton Make() => new AvatarButton(width: 92, name: "who plays").With(new ProfileSwitcher());

    protected override void OnCreated()
    {
        button.Clicked += () => _ = screens.Show(new LocalProfileDrawer());
        GameObject.Active = !layer.UsesExternalProfile;
    }

    protected override void OnEnabled()
    {
        children.Updated += Show;
        Show(current.Profile);
    }

    protected override void OnDisabled() => children.Updated -= Show;

    private void Show(IProfile child) => button.Face = file.Avatar;
}
