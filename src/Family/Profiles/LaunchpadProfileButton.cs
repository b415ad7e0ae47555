namespace Pawnhollow.Family;

/// <summary>Makes an avatar button show the current player and open the drawer with all profiles. Hides it while there are none.</summary>
/// <example><code>LaunchpadProfileButton.Make(96).At(Anchor.TopLeft, 28, 28)</code></example>
public sealed class LaunchpadProfileButton : Component
{
    private IDisposable? subscription;

    [Self] private readonly AvatarButton button = null!;
    [Inject] private readonly Players players = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly Screens screens = null!;

    /// <summary>Creates the button together with this component.</summary>
    public static AvatarButton Make(float width) => new AvatarButton(width: width, name: "who plays").With(new LaunchpadProfileButton());

    protected override void OnCreated()
    {
        button.Clicked += () => _ = screens.Show(new ProfileDrawer());
        subscription = children.Subscribe(_ =>
        {
            button.Face = players.Current?.Family.EmoteId;
            GameObject.Active = children.Count > 0;
        });
    }

    protected override void OnDestroyed() => subscription?.Dispose();
}
