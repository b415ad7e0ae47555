using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Sends an adult without a class to the web page on which classes are created, and polls until there is one. Connection errors are
/// ignored. Returns whether there is a class.
/// </summary>
public sealed class UnconventionalOnboardingMenu : ScreenController<bool>
{
    private readonly CharacterElement mascot = new("pawn", 0.78f);

    [Inject] private readonly WebPages pages = null!;
    [Inject] private readonly ClassJoiner classes = null!;
    [Inject] private readonly LoginToken login = null!;
    [Inject] private readonly LoginDialogs dialogs = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    /// <param name="userName">Name of the user, for the greeting.</param>
    public UnconventionalOnboardingMenu(string userName) : base("UnconventionalOnboardingMenu")
    {
        var paper = new Column(26, "Paper")
        {
            new Image("frame-message") { Solid = true, IsFree = true }.Fill(),
            new Label(fontSize: 28) { UsesTextFont = true }.Localized("Pebblecap.UnconventionalOnboardingMenu.Message", userName).Wide(520),
            new Button("answer-gold", text: "", clicked: () => _ = Run(OnGoToAccount), name: "open website")
                .Localized("Pebblecap.UnconventionalOnboardingMenu.Open"),
        }.Padded(60, 60);
        this.Holding(paper.Wide(640).At(Anchor.Middle), mascot.At(Anchor.Middle, 0, 146),
            new Button(icon: "back", clicked: () => Complete(false)).At(Anchor.TopLeft, 28, 27));
    }

    /// <summary>Seconds between two polls.</summary>
    public double DelayBetweenLoopIterations { get; init; } = 4;

    private async Task OnGoToAccount()
    {
        await pages.Open(pages.Classes);
        var message = new Question("Pebblecap.UnconventionalOnboardingMenu.WaitMessage") { Yes = "Pebblecap.Cancel", IsWaiting = true };
        await dialogs.WaitFor(message, pendingOperation => WaitForClass(pendingOperation));
        // Ask once more: a teacher who cancels may have just created the class.
        bool? hasClass = null;
        await indicator.Run(async pendingOperation => hasClass = await classes.HasClass(pendingOperation));
        if (hasClass == true) Complete(true);
        else if (login.IsRefused) Complete(false);
    }

    private async Task<string> WaitForClass(CancellationToken token)
    {
        while (await classes.HasClass(token) != true && !login.IsRefused) await RealSeconds(DelayBetweenLoopIterations, token);
        return "";
    }
}
