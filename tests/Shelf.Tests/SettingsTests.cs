/*
 * Checks that installers bind settings as copies, and only in the scene they are meant for.
 */
namespace Pawnhollow.Tests;

public sealed class SettingsTests
{
    [Fact]
    public void SettingsInstaller_binds_copy_of_first_settings_of_type()
    {
        var original = new World { Saves = new SaveSystemSettings { Enabled = false } };
        var container = new Container();
        new SettingsInstaller(original).Install(container);
        Assert.False(container.Get<SaveSystemSettings>().Enabled);
        // The change goes to the bound copy. If the container held the original object, the next
        // assertion would fail.
        container.Get<SaveSystemSettings>().Enabled = true;
        Assert.False(original.Saves.Enabled);
    }

    [Fact]
    public void SceneInstaller_binds_settings_only_in_its_scene()
    {
        var game = new Container();
        // The installer is bound in the parent container, where both scenes find it; only the one
        // named Login runs it.
        game.Bind(new SceneInstaller("Login", new SettingsInstaller(new World { Saves = new() })));
        var (login, title) = (new Container(game), new Container(game));
        SceneInstaller.Install(login, "Login");
        SceneInstaller.Install(title, "Title");
        Assert.Equal((true, false), (login.Has<SaveSystemSettings>(), title.Has<SaveSystemSettings>()));
    }

    private sealed class World : MasterSettings
    {
        public required SaveSystemSettings Saves { get; init; }

        /// <summary>
        /// Two objects of one type are offered, and the first must win.
        /// </summary>
        public override IEnumerable<object> GetBindings() => [Saves, new SaveSystemSettings()];

        /// <summary>
        /// Saves needs a new object here, since sharing it would let changes reach the original.
        /// </summary>
        public override MasterSettings Copy() => new World { Saves = new SaveSystemSettings { Enabled = Saves.Enabled } };
    }
}
