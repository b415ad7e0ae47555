/*
 * Lists scene templates of the content by name in a scrolling grid of buttons, where a tap starts
 * loading the scene and closes the menu.
 */
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Debug page that opens any scene of the game, including the demo scenes for developers.</summary>
public sealed class DemoDebugMenu : DebuggerMenu
{
    [Inject] private readonly SceneSystem sceneSystem = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        var grid = new Grid(gap: 8, name: "Scenes") { CellSize = new(232, 58) }.Aligned(Anchor.TopLeft);
        foreach (var scene in Game.Content.Names<SceneTemplate>().Order(StringComparer.Ordinal))
        {
            // The pattern also fails on null, so names without a template are skipped along with
            // contexts.
            if (Game.Content.Find<SceneTemplate>(scene) is not { IsContext: false }) continue;
            grid.Add(new Button("answer-word", text: scene, clicked: () => Load(scene), name: $"scene {scene}")
            {
                FontSize = 18,
                Locked = Game.Scenes.Find(scene) is not null,
            });
        }
        Add(MakeScrollable(grid));
    }

    private void Load(string scene)
    {
        // Not awaited, so the menu closes while the scene is still loading.
        _ = sceneSystem.LoadScene(scene);
        CloseMenu();
    }
}
