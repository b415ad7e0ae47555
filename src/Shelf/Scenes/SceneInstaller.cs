namespace Pawnhollow.Shelf;

/// <summary>Services that a product binds in a scene of the game. The scene needs no reference to the product.</summary>
/// <param name="Scene">The name of the scene.</param>
/// <param name="Installers">Run in this order.</param>
/// <example><code>
/// services.Bind(new SceneInstaller("Login", new LanternInstaller()));
/// public override void Install(Container services) => SceneInstaller.Install(services, "Login");      // in the scene
/// </code></example>
public sealed record SceneInstaller(string Scene, params IReadOnlyList<Installer> Installers)
{
    /// <summary>Runs the installers of all products for this scene. If one throws, the remaining ones don't run.</summary>
    public static void Install(Container services, string scene)
    {
        foreach (var installer in services.All<SceneInstaller>().Where(one => one.Scene == scene).SelectMany(one => one.Installers))
            installer.Install(services);
    }
}
