namespace Pawnhollow.Shelf;

/// <summary>All settings of a game. Each service gets only its own part.</summary>
public abstract class MasterSettings
{
    /// <summary>Returns the parts. Each is bound under its own type.</summary>
    public abstract IEnumerable<object> GetBindings();

    /// <summary>Returns a copy whose parts may change at runtime.</summary>
    public abstract MasterSettings Copy();
}
