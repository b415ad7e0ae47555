namespace Pawnhollow.Rules;

/// <summary>
/// Stands where something of a map was left out, since it names something unknown: those who make the map see the place, and
/// the log says what is wrong there. The rest of the map can be played.
/// </summary>
public static class MissingObjectMarker
{
    public static GameObject Make(Catalogue content, string what, string why)
    {
        content.Log.Error($"{what} was left out. {why}");
        return new GameObject("Missing", new Sprite(content.StandIn<Picture>("missing")) { Layer = "Gameplay" });
    }
}
