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

    /// <summary>Shows the settings. When the parent closes them, returns to the previous scene.</summary>
    private sealed class Visit : Component
    {
        [Inject] private readonly Screens screens = null!;
        [Inject] private readonly ParentsNavigator parents = null!;
        [Inject] private readonly AccountProfiles profiles = null!;

        protected override void OnStarted() => _ = Run(async () =>
        {
            profiles.RefreshInBackground();
            // If the previous scene could not be loaded, show the settings again.
            while (true)
            {
                await screens.Show(new SettingsPageController());
                await parents.LeaveSettings();
            }
        });
    }
}
