namespace Pawnhollow.Rules;

/// <summary>What a template knows of the thing that it makes.</summary>
public sealed class PlacementContext
{
    private readonly BoardFactory factory;

    internal PlacementContext(BoardFactory factory, BoardDefinition board, ObjectDefinition definition, Board on, GameObject layer)
    {
        this.factory = factory;
        Board = board;
        Plan = definition;
        On = on;
        Layer = layer;
    }

    public BoardDefinition Board { get; }

    public ObjectDefinition Plan { get; }

    public Catalogue Content => factory.Content;

    /// <summary>The name under which the thing is saved. One that was released keeps it for ever, and its template too.</summary>
    public string StoredName => $"{Board.Map}/{Plan.Id}";

    /// <summary>Where to look for it when something is wrong: file, layer and object.</summary>
    internal string Where => Plan.Settings.Where is { Length: > 0 } where
        ? $"{where}, {Plan.Template}"
        : $"{Board.Name}, layer {Plan.Layer}, cell {Plan.Cell}, {Plan.Template}";

    internal Board On { get; }

    internal GameObject Layer { get; }

    /// <summary>What the template has made.</summary>
    internal GameObject? GameObject { get; set; }

    /// <summary>Connects it with the thing to which a setting points, once both exist. Does nothing when the setting is empty.</summary>
    public void Link(string setting, Action<GameObject> connect)
    {
        if (Plan.Settings.Object(setting) is var id and > 0) factory.Link(this, setting, id, connect);
    }

    /// <summary>Connects it with the board that a setting names.</summary>
    public void LinkBoard(string setting, Action<Board> connect)
    {
        if (Plan.Settings.Text(setting) is { Length: > 0 } name) factory.LinkBoard(this, setting, name, connect);
    }
}
