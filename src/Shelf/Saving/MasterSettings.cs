namespace Pawnhollow.Shelf;

/// <summary>The settings of a whole game in one place. Each service gets its own part of them.</summary>
public abstract class MasterSettings
{
    /// <summary>The parts, each an object that is bound under its own type.</summary>
    public abstract IEnumerable<object> GetBindings();

    /// <summary>A copy whose parts may change while playing.</summary>
    public abstract MasterSettings Copy();
}
