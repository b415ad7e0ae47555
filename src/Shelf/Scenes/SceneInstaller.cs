namespace Pawnhollow.Shelf;

/// <summary>What a product binds in a scene of the game that knows nothing of it.</summary>
/// <param name="Scene">The name of the scene.</param>
/// <param name="Installers">In the order in which they come.</param>
/// <example><code>
/// services.Bind(new SceneInstaller("Login", new LanternInstaller()));
/// public override void Install(Container services) => SceneInstaller.Install(services, "Login");      // in the scene
/// </code></example>
public sealed record SceneInstaller(string Scene, params IReadOnlyList<Installer> Installers)
{
    /// <summary>Lets all products that have something for this scene bind it. One that fails stops those behind it.</summary>
    public static void Install(Container services, string scene)
    {
        foreach (var installer in services.All<SceneInstaller>().Where(one => one.Scene == scene).SelectMany(one => one.Installers))
            installer.Install(services);
    }
}
