namespace Pawnhollow;

/// <summary>Shows the face of the child who plays, on a button that opens its menu. Where a product has no such menu, it is not there.</summary>
public sealed class ProfileMenuButton : Component
{
    [Self] private readonly AvatarButton button = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    /// <summary>The button with all that belongs to it.</summary>
    public static AvatarButton Make(float width) => new AvatarButton(width: width, name: "who plays menu") { IsChosen = true }
        .With(new ProfileMenuButton());

    protected override void OnCreated()
    {
        button.Clicked += () => _ = layer.OpenProfileSessionMenu();
        GameObject.Active = layer.ShowProfileSessionMenu;
    }

    protected override void OnEnabled() => button.Face = layer.FaceOfWhoPlays;
}
