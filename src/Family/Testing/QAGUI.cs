using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// Overlay for testers: shows the signed-in account, its session times, the app version, the server environment and the state of each profile.
/// </summary>
public sealed class QAGUI : Element
{
    /// <summary>Sort order in front of the debug menu and all questions.</summary>
    private const int InFront = 1000;

    private const float High = 250;
    private const float ProfilesHeight = 56;

    private static readonly SKColor Shade = new(0, 0, 0, 150);

    private readonly Label text = MakeText();
    private readonly Label profiles = MakeText();

    [Inject] private readonly LoginStore store = null!;
    [Inject] private readonly AccountOverview overview = null!;
    [Inject] private readonly AppInfo app = null!;
    [Inject] private readonly BackendSettings backend = null!;

    private QAGUI() : base("QA") => GameObject.Active = Touchable = false;

    /// <summary>Whether the overlay is shown. A link can only show it, the debug menu can also hide it.</summary>
    public bool Active => GameObject.Active;

    public string Text => text.Text;

    public string Profiles => profiles.Text;

    /// <summary>Adds the overlay, hidden at first. Use the persistent scene, so that it stays during scene changes.</summary>
    public static QAGUI AddTo(Scene scene)
    {
        var gui = new QAGUI();
        gui.Holding(gui.text.Fill(8, 4, 8, ProfilesHeight), gui.profiles.High(ProfilesHeight).At(Anchor.Bottom).FillWidth(14, 8));
        scene.Add(new Canvas("QA", InFront) { gui.High(High).At(Anchor.Top).FillWidth() }.GameObject);
        return gui;
    }

    public void SetActive(bool active)
    {
        GameObject.Active = active;
        if (active) UpdateText();
    }

    protected override void Update() => UpdateText();

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        using var paint = new SKPaint { Color = Shade };
        canvas.DrawRect(box, paint);
    }

    private static Label MakeText() => new(fontSize: 22)
    {
        UsesTextFont = true,
        Align = TextAlign.Left,
        Colour = SKColors.White,
        SmallestSize = 12,
        Touchable = false,
    };

    private void UpdateText()
    {
        var (user, token) = (store.Data.UserData.User, store.Data.Token);
        var hasToken = token.AccessToken.Length > 0;
        text.Text = $" uuid: {user?.Uuid}\n username: {user?.UserName}"
            + $"\n Session Token:\n- Issued At: {Format(hasToken, new DateTime(token.IssuedAt))}\n- Expires At: {Format(hasToken, token.ExpiresAt)}"
            + $"\n identifier: {app.BundleId} version: {app.FullVersion}\n backend: {backend.Name}";
        profiles.Text = overview.Describe();
    }

    private static string Format(bool isKnown, DateTime? time) => isKnown ? $"{time:G}" : "";
}
