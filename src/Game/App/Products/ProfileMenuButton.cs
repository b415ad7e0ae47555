namespace Pawnhollow;

/// <summary>
/// Shows the avatar of the active profile on its button, and opens the profile menu. Hides the button if the product has no such menu.
/// </summary>
public sealed class ProfileMenuButton : Component
{
    [Self] private readonly AvatarButton button = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;
    [Inject] private readonly IProfileManager children = null!;

    /// <summary>Creates the button with this component.</summary>
    public static AvatarButton Make(float width) => new AvatarButton(width: width, name: "who plays menu") { IsChosen = true }
        .With(new ProfileMenuButton());

    protected override void OnCreated()
    {
        button.Clicked += () => _ = layer.OpenProfileSessionMenu();
        GameObject.Active = layer.ShowProfileSessionMenu;
    }

    protected override void OnEnabled()
    {
        children.Updated += Show;
        Show(null);
    }

    protected override void OnDisabled() => children.Updated -= Show;

    private void Show(IProfile? updated) => button.Face = layer.ActiveAvatar;
}
