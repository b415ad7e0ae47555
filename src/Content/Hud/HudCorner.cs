namespace Pawnhollow.Content;

/// <summary>
/// The upper right corner of the HUD: the buttons for the menu and the profile and, in scenes with a map, those for the map and for help.
/// </summary>
public sealed class HudCorner : Component
{
    /// <summary>Canvas order of the menu button, above everything that flies or hangs over the boards.</summary>
    public const int TopOrder = 20;

    private readonly HudState state;
    private readonly Screens screens;
    private readonly Button map = new Button(icon: "map").At(CornerLayout.Map);
    private readonly Toggle help;

    /// <summary>The arrow to the next goal. Null in scenes without a map, because these have no path to follow.</summary>
    private GameObject? compass;

    [Inject] private readonly Surroundings around = null!;

    public HudCorner(HudState state, Screens screens, Toggle help)
    {
        (this.state, this.screens, this.help) = (state, screens, help);
        Canvas = new Canvas("Rest", TopOrder) { PlayMenu.MakeButton(OpenMenu), ProfileMenuButton.Make(76).At(CornerLayout.Pupil) };
        Controls = [.. Canvas.Elements, map, help];
    }

    /// <summary>The canvas of menu and profile.</summary>
    public Canvas Canvas { get; }

    public IReadOnlyList<Element> Controls { get; }

    /// <summary>Whether menu and profile are visible. Any other screen than a new card has its own button in their place.</summary>
    private bool IsMenuVisible => !state.IsCovered && !state.IsShopOpen;

    /// <summary>Opens the menu, by its button or the Escape key. Does nothing while another screen covers the button.</summary>
    public void OpenMenu()
    {
        if (IsMenuVisible) _ = screens.Show(new PlayMenu());
    }

    /// <summary>Adds the controls that need a map to the canvas of the HUD.</summary>
    public void AddMap(Action open, GameObject arrow, Canvas canvas)
    {
        map.Clicked += open;
        canvas.Holding(map, help).Add(compass = arrow);
        compass.SiblingIndex = 0;
    }

    /// <summary>
    /// Hides map and help in a shop, in a battle and inside a building, from where the landscape is not visible. For the menu, see
    /// <see cref="IsMenuVisible"/>.
    /// </summary>
    protected override void LateUpdate()
    {
        Canvas.ShowWhile(IsMenuVisible);
        if (compass is null) return;
        var isMapUseful = !state.IsShopOpen && !state.IsFighting && !around.IsInside;
        map.ShowWhile(isMapUseful);
        help.ShowWhile(isMapUseful);
        compass.Active = !state.IsShopOpen;
    }
}
