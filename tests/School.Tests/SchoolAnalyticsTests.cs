using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>Analytics of a school contain what is used, and never a child's name.</summary>
public sealed class SchoolAnalyticsTests
{
    [Fact]
    public void Analytics_contain_events_but_no_names()
    {
        using var device = new SchoolTestDevice(null, more: game =>
        {
            game.Services.Unbind<AccessibilityManager>();
            game.Services.Unbind<IScreenReader>();
            game.Services.Bind<IScreenReader>().From(new Reader());
            new AccessibilityInstaller(new AccessibilitySettings { UseStub = false, IsEnabled = true }).Install(game.Services);
        });
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("new child");
        device.Type("Toni");
        device.Tap("done");
        device.Tap("back");
        var child = device.Children.Single().Id;
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.Settings");
        device.Tap("close");
        device.Tap("close");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
        device.Game.RunOnMainThread(() => device.Services.Get<LocaleManager>().SetLocaleUI("fi"));
        device.Game.RunOnMainThread(() => device.Game.Game.Log.Error(new InvalidOperationException("a crab"), "A test"));

        var told = device.Game.Lines.Select(line => line.Message).ToArray();
        Assert.Equal(
            ["Launch With Accessibility",
            "Load Scene with properties [scene_name] = Login,",
            "Load Scene with properties [scene_name] = MainMenu,",
            "Navigate Menu with properties [element_name] = children, [element_group_name] = Main menu, [element_scene_name] = MainMenu,",
            $"Add Profile with properties [profile_id] = {child},",
            "Navigate Menu with properties [element_name] = menu, [element_group_name] = Main menu, [element_scene_name] = MainMenu,",
            "Navigate Menu with properties [element_name] = Pebblecap.StatusMenu.TeacherTools, [element_group_name] = Status menu, [element_scene_name] = MainMenu,",
            "Toggle Teacher Mode with properties [enable] = True,",
            "Navigate Menu with properties [element_name] = Pebblecap.StatusMenu.Settings, [element_group_name] = Status menu, [element_scene_name] = MainMenu,",
            "Navigate Menu with properties [element_name] = close, [element_group_name] = Status menu, [element_scene_name] = MainMenu,",
            $"Select Profile with properties [profile_id] = {child},",
            "Click Story Mode",
            "Select Locale with properties [culture_name] = fi,"],
            device.Game.Events);
        Assert.Equal($"Context of the exception above: currentProfile: {child}, userid: none, usertype: none", told.Last());
        Assert.DoesNotContain(told, line => line.Contains("Toni", StringComparison.Ordinal));
    }

    /// <summary>A screen reader that is active.</summary>
    private sealed class Reader : IScreenReader
    {
        public bool IsEnabled { get; set; } = true;

        public bool IsActive => true;

        public bool IsReaderEnabled { get; set; }

        public int SpeechRate { get; set; }

        public void Start(AccessibilitySettings settings)
        {
        }

        public void SetGroupOpen(GameObject group, bool isOpen)
        {
        }
    }
}
