using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class InterfaceGalleryTests : IDisposable
{
    private readonly TestGame game = new(GameTheme.Install);
    private readonly Scene scene;
    private readonly ScrollArea sheet;

    public InterfaceGalleryTests()
    {
        scene = game.Load(new InterfaceGallery());
        sheet = scene.Find<ScrollArea>()!;
    }

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Every_control_looks_different_when_pressed()
    {
        game.Wait(0.5);
        var page = 1;
        game.SavePicture($"gallery-{page}");
        foreach (var control in scene.All<Control>().Where(control => control.IsUsable).ToArray())
        {
            var before = sheet.Offset;
            game.RunOnMainThread(() => sheet.Show(control));
            game.Wait(0.2);
            if (sheet.Offset != before) game.SavePicture($"gallery-{++page}");
            using var rest = game.TakeSnapshot();
            game.Game.Input.Press(control.ScreenPosition);
            game.Wait(0.2);
            using var pressed = game.TakeSnapshot();
            Assert.True(pressed.Difference(rest) > 0, $"{control} looks the same when it is pressed.");
            game.Game.Input.Cancel();
            game.Wait(0.2);
        }
        game.Press(Key.Tab);
        game.SavePicture("gallery-focused");
    }

    /// <summary>These controls have no picture of their own for the keyboard focus.</summary>
    [Theory]
    [InlineData("flower")]
    [InlineData("bag")]
    [InlineData("interface/children#new-child")]
    public void Control_reached_with_tab_looks_different(string look)
    {
        using var alone = new TestGame(AllContent.Install);
        alone.Add(new Canvas("Screen") { (look == "flower" ? (Control)new PrimaryButton() : new Button(look)).At(Anchor.Middle) }.GameObject);
        alone.Wait(1);
        using var before = alone.TakeSnapshot();
        alone.Press(Key.Tab);
        using var after = alone.TakeSnapshot();
        Assert.True(after.Difference(before) > 0);
    }

    [Fact]
    public void Controls_change_value_when_tapped_or_typed_into()
    {
        Assert.True(Touch<Toggle>("switch").Value);
        Assert.False(Touch<Toggle>("sound").Value);
        Assert.False(Touch<Toggle>("switch-locked").Value);
        Assert.Equal(0.5f, Touch<Slider>("slider").Value, 0.01);
        var name = Touch<TextField>("Your name");
        game.Game.Input.Type("Åse");
        game.Step();
        Assert.Equal("Åse", name.Value);
        var language = Touch<DropDown>("language");
        game.SavePicture("gallery-open");
        game.Tap("Deutsch");
        Assert.Equal("Deutsch", language.Chosen);
        Touch<Toggle>("Items");
        Assert.Equal(1, scene.Find<TabView>()!.Chosen);
    }

    private T Touch<T>(string name) where T : Control
    {
        var control = scene.All<T>().First(one => one.GameObject.Name == name);
        game.RunOnMainThread(() => sheet.Show(control));
        // A quick second tap on the same spot is ignored if another control has appeared there.
        game.Wait(0.5);
        game.Tap(control.ScreenPosition);
        return control;
    }
}
