/*
 * Builds a sheet with a title, the animated row of icons and two answers, one that asks to close
 * and one that opens the game named by KidsApp. The child's profile serves twice: the icon row
 * shows the nickname in its text, and the link to the other game carries the account id. Showing
 * the sheet and choosing to go on are both logged, while declining logs nothing here.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Offers a parent the learning path for a child, which starts in another game of the publisher.</summary>
public sealed class LearningPathValuePropositionView : Sheet
{
    /// <summary>Catalogue name of the game in which the path starts.</summary>
    internal const string KidsApp = "letterbrook";

    private readonly IProfile child;

    [Inject] private readonly AppSwitch apps = null!;
    [Inject] private readonly AppInfo app = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public LearningPathValuePropositionView(IProfile child) : base("Learning path")
    {
        this.child = child;
        Page.Add(new Group("Frame") { new Image("frame-message") { Solid = true }.Fill() }.Holding(
            new Label(fontSize: 42) { SmallestSize = 26 }.Localized("LearningPath.Title")
                .For(one => one.Sized(820, 60).At(Anchor.Top, 0, 54), portrait: one => one.Sized(560, 60).At(Anchor.Top, 0, 54)),
            new LearningPathFeedbackController(child)
                .For(one => one.Sized(900, 240).At(Anchor.Top, 0, 142), portrait: one => one.Sized(600, 820).At(Anchor.Top, 0, 130)),
            MakeAnswer("LearningPath.Later", RequestClose, "answer-word")
                .For(one => one.At(Anchor.Bottom, -156, 70), portrait: one => one.At(Anchor.Bottom, 0, 62)),
            MakeAnswer("LearningPath.Go", () => _ = Run(OpenLearningPath), "answer-gold")
                .For(one => one.At(Anchor.Bottom, 156, 70), portrait: one => one.At(Anchor.Bottom, 0, 156)))
            .For(one => one.Sized(980, 568).At(Anchor.Middle, 0, 1), one => one.Sized(920, 568).At(Anchor.Middle), one => one.Sized(664, 1210)
                .At(Anchor.Middle)));
    }

    /// <summary>Logs an analytics event with the name of this app.</summary>
    internal static void LogEvent(IAnalytics analytics, string what) =>
        analytics.LogEvent(what, new Dictionary<string, object> { ["app_name"] = Tracking.AppName });

    /// <summary>
    /// Logged before the animation starts, so the event counts even if the sheet is closed while it
    /// is still moving in.
    /// </summary>
    protected override Task AnimateIn()
    {
        LogEvent(analytics, "Show Learning Path Value Proposition Page");
        return base.AnimateIn();
    }

    /// <summary>
    /// The offsets in the constructor depend on this size: side by side at -156 and 156 the answers
    /// leave 22 units between them, stacked at 62 and 156 they leave 16.
    /// </summary>
    private static Button MakeAnswer(string text, Action given, string look) =>
        new Button(look, text: "", clicked: given, name: text).Localized(text).Sized(290, 78);

    private async Task OpenLearningPath()
    {
        // Logged before the switch is awaited, so the click is recorded whether or not the other
        // game opens.
        LogEvent(analytics, "Click Learning Path Redirection Button");
        await apps.OpenApp(Game.Content.Get<LaunchpadAppItem>(KidsApp), () => { }, new OrderedDictionary<string, string>
        {
            [DeepLinkParameters.ReferrerApp] = app.BundleId ?? "",
            [DeepLinkParameters.ReferrerProfile] = child.IdInAccount,
            ["openLearningPath"] = "true",
        });
    }
}
