/*
 * Checks how scenes are loaded, replaced and covered during a transition. The constructor starts a
 * game with small scenes and hands it the list that receives the names of unloaded ones. Tests
 * load a chain of scenes through the helper Load, each from the loader that the previous call
 * returned, then trigger a change and compare the names in Loaded. Covers live in the persistent
 * scene, so its roots show whether one is still up.
 */
namespace Pawnhollow.Tests;

public sealed class SceneTests : IDisposable
{
    private readonly List<string> unloaded = [];
    private readonly TestGame game;

    public SceneTests() => game = ContextScenes.Start(unloaded);

    private string Loaded => string.Join(' ', game.Game.Scenes.Loaded.Select(scene => scene.Name));

    public void Dispose() => game.Dispose();

    [Fact]
    public void Scene_is_loaded_below_ancestor_with_given_contract()
    {
        var profile = Load(game.Game.Services.Get<ISceneContextLoader>(), "Profile", ContextRelationship.None);
        var world = Load(profile, "World", ContextRelationship.Child);
        // Profile, World and Match now form a chain of parent and child, which the search for an
        // ancestor walks upwards from Match.
        var match = Load(world, "Match", ContextRelationship.Child);
        var error = Assert.Throws<InvalidOperationException>(() => game.RunToEnd(() => match.LoadSceneInAncestorContext("Nobody", "Landing")));
        Assert.Equal("Scene Match has no ancestor with contract Nobody", error.Message);
        game.RunToEnd(() => match.LoadSceneInAncestorContext("Child", "Landing"));
        // World and its child Match are gone, and Landing stands below Profile.
        Assert.Equal("Profile Landing", Loaded);
    }

    [Fact]
    public void OutroConfirmation_is_raised_when_user_confirms()
    {
        var (screen, confirmation, count) = (new TransitionScreen(), new OutroConfirmation(), 0);
        confirmation.Confirmed += () => count++;
        game.Add(new GameObject("Cover", new ViewTransitioner(), new View(), screen, confirmation));
        // The steps before the confirmation prove that showing the screen alone raises nothing;
        // those after it would reveal a second call.
        game.Step(2);
        Assert.Equal(0, count);
        game.RunOnMainThread(screen.OutroUserConfirm);
        game.Step(2);
        Assert.Equal(1, count);
    }

    /// <summary>The scene that starts the transition is unloaded during it. The cover must disappear all the same.</summary>
    [Fact]
    public void Escape_pressed_twice_loads_scene_once()
    {
        var profile = Load(game.Game.Services.Get<ISceneContextLoader>(), "Profile", ContextRelationship.None);
        var world = Load(profile, "World", ContextRelationship.Child);
        var loader = new SceneContextMonoLoader(new("Match")
        {
            LoadOnEvent = LoadEvent.Escape,
            TransitionEnabled = true,
            AncestorContextContractOrSceneName = "Profile",
        });
        // The loader lives in World, the very scene that it replaces, so it is destroyed halfway
        // through its own transition.
        game.RunOnMainThread(() => world.Context!.Add(new GameObject("Way out", loader)));
        game.Press(Key.Escape);
        Assert.Single(game.Game.Scenes.PersistentScene.Roots);
        // The cover is still up at this point, so the second press must not start another load or
        // add another cover.
        game.Press(Key.Escape);
        game.Wait(2);
        Assert.Equal("Profile Match", Loaded);
        Assert.Equal(["World"], unloaded);
        Assert.Empty(game.Game.Scenes.PersistentScene.Roots);
        game.ExpectNoFailures();
    }

    [Fact]
    public void SceneContextMonoLoader_prefers_settings_from_container()
    {
        var goodbye = new CountingAnimation();
        // The bound settings win over those given to the constructor: Match is loaded instead of
        // World, and creation does not trigger World.
        game.Game.Services.Bind(new SceneContextMonoLoaderSettings("Match") { Relationship = ContextRelationship.None });
        game.Game.Services.Bind(goodbye).As<ISceneLoaderAnimation>();
        var loader = new SceneContextMonoLoader(new("World") { LoadOnEvent = LoadEvent.Created });
        game.Add(loader);
        // Half a second leaves time for a load on creation, which would show that the
        // constructor's settings were used.
        game.Wait(0.5);
        Assert.DoesNotContain("World", Loaded);
        game.RunToEnd(loader.Load);
        Assert.Equal((true, 1), (loader.IsLoaded, goodbye.Count));
        Assert.Equal("Match", Loaded);
    }

    [Fact]
    public void SceneLoader_injects_sub_scene_and_loads_previous_scene()
    {
        var loader = game.Add(new SceneLoader { Scene = new SceneField("World"), SubSceneInjection = new SceneField("Match") });
        var world = game.RunToEnd(() => loader.LoadScene().Loaded());
        // The sub scene reaches World through its services, where it is found by the type
        // SceneField.
        Assert.Equal("Match", world.Services.Get<SceneField>().SceneName);
        game.Load("Match");
        game.RunOnMainThread(() => loader.LoadPreviousScene());
        // Going back is started without waiting for it, so the test runs the game until World is
        // the only scene left.
        game.Until(() => Loaded == "World");
    }

    [Fact]
    public void SceneTransitioner_replaces_cover_at_each_transition()
    {
        var animators = new List<Animator>();
        // The factory runs once for each new cover, so the list gets one animator per cover, in
        // order.
        game.Game.Content.Add<TransitionerTemplate>("curtain", () =>
        {
            animators.Add(new Animator(new("Open"), new("Closed") { On = "Close" }, new("Opened") { On = "Open" }));
            var cover = new AnimatorTransitioner("Close", "Open");
            _ = new GameObject("Curtain", cover, animators[^1]);
            return cover;
        });
        var transitioner = new SceneTransitioner(game.Game, "curtain");
        // Game time stands still, so the transitions must not depend on it.
        game.Game.Clock.Pause();
        // No cover exists yet, so this call creates none. The two calls of Intro that follow
        // account for both animators.
        game.RunToEnd(() => transitioner.Outro());
        game.RunToEnd(() => transitioner.Intro());
        Assert.Equal("Closed", animators[0].State);
        game.RunToEnd(() => transitioner.Intro());
        // The second Intro destroys the first cover and puts a new one in its place.
        Assert.Equal([false, true], animators.Select(animator => animator.IsAlive));
        Task leaving = null!;
        // The task is kept rather than awaited, so that the animator can be checked before the
        // cover is removed.
        game.RunOnMainThread(() => leaving = transitioner.Outro());
        game.Wait(0.2);
        Assert.Equal("Opened", animators[1].State);
        game.Until(() => leaving.IsCompleted);
        Assert.Empty(game.Game.Scenes.PersistentScene.Roots);
        game.ExpectNoFailures();
    }

    /// <summary>
    /// Runs the game until the scene is loaded and returns the loader of that scene, from which
    /// children can be loaded.
    /// </summary>
    private ISceneContextLoader Load(ISceneContextLoader loader, string name, ContextRelationship relationship) =>
        game.RunToEnd(() => loader.LoadScene(name, relationship));

    /// <summary>
    /// Counts after the delay, so a count of one proves that the loader waited for the animation to
    /// end.
    /// </summary>
    private sealed class CountingAnimation : ISceneLoaderAnimation
    {
        public int Count { get; private set; }

        public async Task Animate()
        {
            await Seconds(0.1);
            Count++;
        }
    }
}
