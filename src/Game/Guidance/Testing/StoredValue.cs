namespace Pawnhollow;

/// <summary>Lets a value of a storage stand alone, with its kind.</summary>
internal sealed class StoredValue
{
    /// <summary>Holds nothing else.</summary>
    [Stored("value"), StoredWithType] public List<object?> Value { get; set; } = [];
}
