namespace Pawnhollow;

/// <summary>Shows the face of the child who plays, on a button that opens its menu. Where a product has no such menu, it is not there.</summary>
public sealed class ProfileSessionDoor : Component
{
    [Self] private readonly FaceButton button = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    /// <summary>The button with all that belongs to it.</summary>
    public static FaceButton Make(float width) => new FaceButton(width: width, name: "who plays menu") { IsChosen = true }
        .With(new ProfileSessionDoor());

    protected override void Created()
    {
        button.Clicked += () => _ = layer.OpenProfileSessionMenu();
        Thing.Active = layer.ShowProfileSessionMenu;
    }

    protected override void SwitchedOn() => button.Face = layer.FaceOfWhoPlays;
}
