using Pawnhollow.Core;

namespace Pawnhollow.School;

public static class NavigationAnalytics
{
    /// <summary>Tells from now on which buttons of a menu are used, of those that are in it by now.</summary>
    public static void TellClicks(this IAnalytics analytics, GameObject menu)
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
