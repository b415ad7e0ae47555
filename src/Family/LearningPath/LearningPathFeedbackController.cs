using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Activates the icons of the learning path one after the other, then shows its text. After that, a random icon bounces now and then.
/// </summary>
public sealed class LearningPathFeedbackController : Group
{
    private const double BeforeText = 0.25;
    private const double TextTime = 0.55;

    private readonly Group path = new("Path");
    private readonly Label setupText = new(fontSize: 28) { UsesTextFont = true, SmallestSize = 18 };
    private readonly IProfile child;
    private LearningPathIconAnimator[] appIcons = [];

    [Inject] private readonly TivoroAppsIconsHolder icons = null!;

    /// <param name="child">Profile whose name appears in the text.</param>
    public LearningPathFeedbackController(IProfile child) : base("Learning path")
    {
        this.child = child;
        this.Holding(path, setupText);
    }

    /// <inheritdoc cref="LearningPathIconAnimator.IconScaleTime"/>
    public double IconScaleTime { get; init; } = 0.4;

    /// <inheritdoc cref="LearningPathIconAnimator.LineFillTime"/>
    public double LineFillTime { get; init; } = 0.5;

    /// <summary>Whether a random icon bounces now and then after the text has appeared.</summary>
    public bool RandomIconBounceUponCompletion { get; init; } = true;

    /// <summary>Seconds before the first bounce, so that the text can be read first.</summary>
    public double BounceInterval { get; init; } = 5.6;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The row of icons begins with this game and ends with the one that opens the learning path.
        TivoroAppType[] games = [TivoroAppType.Chess, TivoroAppType.Tallyburrow, TivoroAppType.Cogmeadow, TivoroAppType.Brushcove, TivoroAppType.Letterbrook];
        appIcons = [.. games.Select(game => new LearningPathIconAnimator(icons[game], game == games[^1])
        {
            IconScaleTime = IconScaleTime,
            LineFillTime = LineFillTime,
        })];
        // Each icon is drawn over the line that leads to it.
        path.Holding(appIcons);
        setupText.Localized("LearningPath.Message", NameValidator.Shorten(child.Nickname));
        path.For(_ => Place(1), _ => Place(0.93f), _ => Place(0.78f, isUpright: true));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var icon in appIcons) icon.Initialize();
        setupText.Opacity = 0;
        _ = Run(Play);
    }

    private Group Place(float size, bool isUpright = false)
    {
        foreach (var (number, icon) in appIcons.Index())
        {
            icon.IsUpright = isUpright;
            var along = (number - (appIcons.Length - 1) / 2f) * LearningPathIconAnimator.Apart;
            icon.At(Anchor.Middle, isUpright ? 0 : along, isUpright ? -along : 0);
        }
        path.GameObject.Scale = new(size);
        setupText.Sized(isUpright ? 590 : 800, isUpright ? 150 : 84).At(Anchor.Bottom);
        return path.Sized(150, 150).At(Anchor.Top, 0, isUpright ? 262 : 0);
    }

    private async Task Play()
    {
        foreach (var icon in appIcons) await icon.AnimateAppIcon();
        await RealSeconds(BeforeText);
        await RealTween(TextTime, Ease.Linear, t => setupText.Opacity = t);
        if (!RandomIconBounceUponCompletion) return;
        for (var pause = BounceInterval; ; pause = Game.Random.Float(0.6f, 1.5f))
        {
            await RealSeconds(pause);
            // Never the last icon: it stands for the game that the family has yet to open.
            await appIcons[Game.Random.Int(0, appIcons.Length - 1)].BounceIcon();
        }
    }
}
