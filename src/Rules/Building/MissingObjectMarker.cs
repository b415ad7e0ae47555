namespace Pawnhollow.Rules;

/// <summary>
/// Marks the place of an object or a setting that was left out because of an error. Designers see where it is, and the log says what is
/// wrong. The rest of the map can be played.
/// </summary>
public static class MissingObjectMarker
{
    public static GameObject Make(Catalogue content, string what, string reason)
    {
        content.Log.Error($"{what} was left out. {reason}");
        return new GameObject("Missing", new Sprite(content.CreatePlaceholder<Picture>("missing")) { Layer = "Gameplay" });
    }
}
