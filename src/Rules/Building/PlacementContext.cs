namespace Pawnhollow.Rules;

/// <summary>What a template knows about the object that it creates.</summary>
public sealed class PlacementContext
{
    private readonly BoardFactory factory;

    internal PlacementContext(BoardFactory factory, BoardDefinition board, ObjectDefinition definition, Board parentBoard, GameObject layer)
    {
        this.factory = factory;
        Board = board;
        Definition = definition;
        ParentBoard = parentBoard;
        Layer = layer;
    }

    public BoardDefinition Board { get; }

    public ObjectDefinition Definition { get; }

    public Catalogue Content => factory.Content;

    /// <summary>The name under which the object is saved. After a release, neither this name nor its template may change.</summary>
    public string StoredName => $"{Board.Map}/{Definition.Id}";

    /// <summary>Location for error messages: file, layer and object.</summary>
    internal string Where => Definition.Settings.Where is { Length: > 0 } where
        ? $"{where}, {Definition.Template}"
        : $"{Board.Name}, layer {Definition.Layer}, cell {Definition.Cell}, {Definition.Template}";

    internal Board ParentBoard { get; }

    internal GameObject Layer { get; }

    /// <summary>The object that the template has created.</summary>
    internal GameObject? GameObject { get; set; }

    /// <summary>
    /// Connects the object with the one to which a setting refers, once both exist. Does nothing if the setting is empty.
    /// </summary>
    public void Link(string setting, Action<GameObject> connect)
    {
        if (Definition.Settings.Object(setting) is var id and > 0) factory.Link(this, setting, id, connect);
    }

    /// <summary>Connects the object with the board that a setting names, once both exist. Does nothing if the setting is empty.</summary>
    public void LinkBoard(string setting, Action<Board> connect)
    {
        if (Definition.Settings.Text(setting) is { Length: > 0 } name) factory.LinkBoard(this, setting, name, connect);
    }
}
