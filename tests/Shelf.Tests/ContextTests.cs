namespace Pawnhollow.Tests;

public sealed class ContextTests : IDisposable
{
    private readonly List<string> unloaded = [];
    private readonly TestGame game;

    public ContextTests() => game = ContextScenes.Start(unloaded);

    private string Loaded => string.Join(' ', game.Game.Scenes.Loaded.Select(scene => scene.Name));

    public void Dispose() => game.Dispose();

    [Fact]
    public void Child_scene_sees_parent_services_and_replaces_siblings()
    {
        var profile = Load(game.Game.Services.Get<ISceneContextLoader>(), "Profile", ContextRelationship.None);
        Load(profile, "World", ContextRelationship.Child, true);
        Load(profile, "Match", ContextRelationship.Child, true);
        Assert.Equal("Profile World Match", Loaded);
        var landing = Load(profile, "Landing", ContextRelationship.Child);
        Assert.Equal(["Match", "World"], unloaded);
        Assert.Equal("Profile Landing", Loaded);
        Assert.Equal("Profile Landing", string.Join(' ', landing.Context!.Services.All<ContextScenes.Name>().Select(name => name.Text)));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Load_options_add_bindings_before_and_after_those_of_scene()
    {
        var world = game.RunToEnd(() => game.Game.Services.Get<ISceneContextLoader>().LoadScene("World", how: new SceneLoadOptions
        {
            Install = services => services.Bind(new ContextScenes.Name("early")),
            InstallLate = services => services.Bind(new ContextScenes.Name("late")),
        }));
        Assert.Equal(["early", "World", "late"], world.Context!.Services.All<ContextScenes.Name>().Select(name => name.Text));
    }

    /// <summary>The calling scene is unloaded during its own call, but the new scene is loaded all the same.</summary>
    [Fact]
    public void Sibling_scene_replaces_scene_that_loads_it()
    {
        var profile = Load(game.Game.Services.Get<ISceneContextLoader>(), "Profile", ContextRelationship.None);
        var world = Load(profile, "World", ContextRelationship.Child);
        var match = Load(world, "Match", ContextRelationship.Sibling);
        Assert.Equal("Profile Match", Loaded);
        Assert.Equal(profile.Context, match.Context!.GetParentContexts(match.Registry).Single());
    }

    /// <summary>The parent scene is loaded when it is needed, and unloaded when it no longer is.</summary>
    [Fact]
    public void Scene_with_ParentContract_is_loaded_below_its_parent()
    {
        var own = game.Game.Services.Get<ISceneContextLoader>();
        var scenes = game.Game.Services.Get<SceneSystem>();
        game.Load("Landing");
        Assert.Equal("Profile Landing", Loaded);
        game.RunToEnd(() => scenes.LoadScene("Landing").Loaded());
        game.RunToEnd(() => scenes.LoadScene("Match", additive: true).UnloadNonActiveBeforeLoad().Loaded());
        var landing = Load(own, "Landing", ContextRelationship.None);
        Assert.Equal(["Landing", "Match", "Landing"], unloaded);
        Assert.Equal("Profile", landing.Context!.GetParentContexts(landing.Registry).Single().Name);
        Assert.Throws<InvalidOperationException>(() => Load(own, "World", ContextRelationship.Sibling));
        Assert.Equal("Profile Landing", Loaded);
        game.Load("World");
        Assert.Equal("World", Loaded);
    }

    [Fact]
    public void Scene_unload_includes_children_and_restores_active_scene()
    {
        var world = game.Load("World");
        var profile = Load(game.Game.Services.Get<ISceneContextLoader>(), "Profile", ContextRelationship.None, true);
        var match = Load(profile, "Match", ContextRelationship.Child, true);
        game.RunOnMainThread(() =>
        {
            game.Game.Scenes.Active = match.Context;
            game.Game.Scenes.Unload(profile.Context!);
        });
        Assert.Equal(["Match", "Profile"], unloaded);
        Assert.Equal(world, game.Game.Scenes.Active);
    }

    [Fact]
    public void Scene_is_not_loaded_if_its_parent_was_unloaded_meanwhile()
    {
        var profile = Load(game.Game.Services.Get<ISceneContextLoader>(), "Profile", ContextRelationship.None);
        var mayBegin = false;
        Task match = null!;
        game.RunOnMainThread(() => match = profile.LoadScene("Match", ContextRelationship.Child, new SceneLoadOptions { CanActivate = () => mayBegin }));
        game.Step(3);
        game.Load("World");
        mayBegin = true;
        Assert.Throws<ObjectDestroyedException>(() => game.RunToEnd(() => match));
        Assert.Equal("World", Loaded);
    }

    [Fact]
    public void Failed_load_of_only_scene_opens_fallback_scene()
    {
        game.Load("World");
        Assert.ThrowsAny<Exception>(() => Load(game.Game.Services.Get<ISceneContextLoader>(), "Broken", ContextRelationship.None));
        Assert.Equal("Profile Landing", Loaded);
        game.Load("World");
        game.RunOnMainThread(() => game.Game.Services.Get<SceneSystem>().LoadSceneAtOnce("Broken"));
        game.Until(() => Loaded == "Profile Landing");
    }

    private ISceneContextLoader Load(ISceneContextLoader loader, string name, ContextRelationship relationship, bool additive = false) =>
        game.RunToEnd(() => loader.LoadScene(name, relationship, new SceneLoadOptions { Additive = additive }));
}
