namespace Pawnhollow.Tests;

public sealed class SettingsTests
{
    [Fact]
    public void SettingsAreBoundAsACopyAndTheFirstOfAKindCounts()
    {
        var original = new World { Saves = new SaveSystemSettings { Enabled = false } };
        var container = new Container();
        new SettingsInstaller(original).Install(container);
        Assert.False(container.Get<SaveSystemSettings>().Enabled);
        container.Get<SaveSystemSettings>().Enabled = true;
        Assert.False(original.Saves.Enabled);
    }

    private sealed class World : MasterSettings
    {
        public required SaveSystemSettings Saves { get; init; }

        public override IEnumerable<object> GetBindings() => [Saves, new SaveSystemSettings()];

        public override MasterSettings Copy() => new World { Saves = new SaveSystemSettings { Enabled = Saves.Enabled } };
    }
}
