/*
 * OnStarted chooses between two views: the sign-in button, or the table with the crowns of this
 * computer beside those of the cloud. SignIn never shows the table itself; it switches to a
 * profile of the account and passes the name of this scene, and the table depends on OnStarted
 * finding that profile. From then on, the local row follows the Changed event of the progress,
 * whereas Watch polls storage for the cloud row and reports the synchronizer's state.
 */
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Galleries;

/// <summary>Shows the local and the cloud state of a profile, with a button that adds a crown.</summary>
internal sealed class CloudDesk : Group
{
    private const double PollInterval = 1;

    private readonly Button signIn = new("answer-gold", text: "Sign in", name: "sign in");
    private readonly Group table = new("Table");
    private readonly AvatarButton button = new(width: 150, name: "child");
    private readonly Row localCrowns = new(8);
    private readonly Row cloudCrowns = new(8);
    private readonly Label state = new(fontSize: 26, name: "state") { UsesTextFont = true };

    [Inject] private readonly FamilyTrial family = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly ProfileStatusManager progress = null!;
    [Inject] private readonly ProfileFile file = null!;
    [Inject] private readonly IProfileManager children = null!;

    public CloudDesk() : base("Desk")
    {
        signIn.Clicked += () => _ = Run(SignIn);
        table.Fill().Holding(
            button.At(Anchor.Top, 0, 60),
            MakePanel("This computer", localCrowns).At(Anchor.Middle, -270, 0),
            MakePanel("The cloud", cloudCrowns).At(Anchor.Middle, 270, 0),
            new Button("answer-gold", text: "Earn a crown", name: "earn", clicked: Earn).At(Anchor.Bottom, 0, 120));
        this.Holding(table, signIn.At(Anchor.Middle), state.At(Anchor.Bottom, 0, 50));
    }

    private IProfile Child => current.Profile;

    protected override void OnStarted()
    {
        // The order matters: family.Login opens the container of cloud services, so it is only
        // touched when the addresses are online. A profile with an empty account counts as not
        // signed in, even if the login is still valid.
        var isSignedIn = family.IsOnline && family.Login.LoggedIn && Child.Account.Length > 0;
        signIn.GameObject.Active = !isSignedIn;
        signIn.Locked = !family.IsOnline;
        table.GameObject.Active = isSignedIn;
        state.Text = "Open another window with another --data, and sign in as the same parent in both.";
        if (!family.IsOnline) state.Text = "Start it with --services=out/services/services.json, while tools/services runs.";
        if (!isSignedIn)
        {
            // The user of the last session is still signed in, so only the profiles have to be loaded.
            if (family.IsOnline && family.Login.LoggedIn) _ = Run(SignIn);
            return;
        }
        (button.Face, button.Caption) = (file.Avatar, Child.Nickname);
        // The event only reports later changes, so the current status is shown once by hand.
        progress.Changed += Show;
        Show(progress.Status);
        _ = Run(Watch);
    }

    /// <summary>
    /// Without this, the progress manager would keep calling a destroyed desk. If OnStarted
    /// returned early, nothing was subscribed, and removing the handler has no effect.
    /// </summary>
    protected override void OnDestroyed() => progress.Changed -= Show;

    private static Image MakePanel(string title, Row crowns) => new Image("panel").Sized(480, 220).Holding(
        new Label(title, 34) { Colour = InterfaceColours.Cream }.At(Anchor.Top, 0, 40), crowns.At(Anchor.Middle, 0, -22));

    private static void Show(Row row, int crowns)
    {
        row.GameObject.ClearChildren();
        // Up to six crowns are drawn singly, and zero leaves the row empty. Seven become one crown
        // and the text "x 7".
        if (crowns <= 6)
        {
            for (var i = 0; i < crowns; i++) row.Add(new Image("place-crown").Sized(60, 42));
            return;
        }
        row.Add(new Image("place-crown").Sized(60, 42));
        row.Add(MakeLabel($"x {crowns}"));
    }

    private static Label MakeLabel(string text) => new(text, 36) { Colour = InterfaceColours.Cream };

    private void Show(IReadOnlyProfileStatus status) => Show(localCrowns, status.Crowns);

    /// <summary>Adds the first profile of the signed-in account to this device, with its progress from the cloud.</summary>
    private async Task SignIn()
    {
        try
        {
            state.Text = "Look into your browser.";
            if (!family.Login.LoggedIn) await family.Login.Login();
            state.Text = "Fetching the children…";
            // Synchronize has to come first, because it supplies the ID with which the local
            // profile is then looked up.
            var listed = await family.Children.Synchronize();
            await current.SwitchTo(children.Get(listed[0].Id)!, GameObject.Scene.Name);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            state.Text = exception.Message;
        }
    }

    /// <summary>
    /// Changes crowns, play time and save data in one step. The save is created on first use and
    /// holds the new count as text, so going from 3 to 4 crowns stores "4".
    /// </summary>
    private void Earn() => progress.Change(status =>
    {
        status.Crowns++;
        status.PlayTime++;
        (status.Save ??= new Save()).SetSaveEntityData("gallery", $"{status.Crowns}");
    });

    private async Task Watch()
    {
        var storage = family.StorageOf(Child);
        var synchronizer = family.Synchronizers.GetOrCreate(Child);
        while (true)
        {
            // Rewritten on each round, so the hint about more crowns in the cloud lasts only until
            // the next one.
            state.Text = $"{synchronizer.State} {synchronizer.Fault?.GetBaseException().Message}";
            try
            {
                // The crown count comes from the metadata of the "state" resource; its content
                // isn't requested here.
                var notes = await storage.Service.GetMetadata(storage.GetCloudResourcePath("state"));
                var crowns = new ProgressionCommit(new Commit(notes.Metadata)).Progression.Crowns;
                Show(cloudCrowns, crowns);
                if (crowns > progress.Status.Crowns) state.Text = "The cloud has more. Leave this window for six seconds, and come back.";
            }
            catch (CloudStorageExceptionBase exception)
            {
                // A storage error replaces the old count, which might no longer hold, and the loop
                // goes on, so the row recovers once a request succeeds.
                cloudCrowns.GameObject.ClearChildren();
                cloudCrowns.Add(MakeLabel(exception is CloudStorageBackendException ? "Nothing yet" : "Out of reach"));
            }
            await RealSeconds(PollInterval);
        }
    }
}
