namespace Pawnhollow.Family;

/// <summary>What grown-ups can change, over the empty lawn. No child plays meanwhile, so any of them can be changed.</summary>
public sealed class FamilySettings : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. TitleScenery.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        scene.Add(TitleScenery.Make([]));
        scene.Add(new GameObject("Settings", new Visit()));
    }

    /// <summary>Shows the board, and leads the parent back to where he came from when he closes it.</summary>
    private sealed class Visit : Component
    {
        [Inject] private readonly Screens screens = null!;
        [Inject] private readonly ParentsNavigator parents = null!;
        [Inject] private readonly FamilyProfileEditor editor = null!;

        protected override void OnStarted() => _ = Run(async () =>
        {
            editor.RefreshInBackground();
            // It is there again should the way back be barred.
            while (true)
            {
                await screens.Show(new SettingsPageController());
                await parents.LeaveSettings();
            }
        });
    }
}
