using Pawnhollow.Core;

namespace Pawnhollow.School;

public static class NavigationAnalytics
{
    /// <summary>Sends an analytics event for each click on a button of a menu. Buttons that are added later are not included.</summary>
    public static void LogClicks(this IAnalytics analytics, GameObject menu)
    {
        foreach (var button in menu.AllBelow<Button>(includeInactive: true))
        {
            button.Clicked += () => analytics.LogEvent("Navigate Menu", new Dictionary<string, object>
            {
                ["element_name"] = button.GameObject.Name,
                ["element_group_name"] = menu.Name,
                ["element_scene_name"] = menu.Scene.Name,
            });
        }
    }
}
