namespace Pawnhollow.Family;

/// <summary>Scene with the settings for adults. No child plays meanwhile, so every profile can be changed.</summary>
public sealed class FamilySettings : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. TitleScenery.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        scene.Add(TitleScenery.Make([]));
        scene.Add(new GameObject("Settings", new Visit()));
    }

    /// <summary>Shows the settings. When the parent closes them, or has left them open, returns to the previous scene.</summary>
    private sealed class Visit : Component
    {
        /// <summary>Time without input after which a child may have the computer.</summary>
        private static readonly TimeSpan MaxIdleTime = TimeSpan.FromMinutes(5);

        private DateTimeOffset lastUse;

        [Inject] private readonly Screens screens = null!;
        [Inject] private readonly ParentsNavigator parents = null!;
        [Inject] private readonly FamilyProfileEditor editor = null!;
        [Inject] private readonly FamilyLoginAccessController login = null!;

        protected override void OnStarted() => _ = Run(async () =>
        {
            lastUse = Game.Calendar.GetUtcNow();
            editor.RefreshInBackground();
            // If the previous scene could not be loaded, show the settings again.
            while (true)
            {
                await screens.Show(new SettingsPageController());
                await parents.LeaveSettings();
            }
        });

        protected override void Update()
        {
            // Use the calendar: the game clock stops while the computer sleeps.
            var now = Game.Calendar.GetUtcNow();
            // A parent who logs in may need a while in the browser.
            var isLeft = !login.LoggingIn && (now - lastUse).Duration() > MaxIdleTime;
            if (isLeft) foreach (var page in screens.Open.ToArray()) page.Close();
            if (isLeft || login.LoggingIn || Game.Input.WasUsed) lastUse = now;
        }
    }
}
