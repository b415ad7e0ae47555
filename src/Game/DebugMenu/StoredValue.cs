namespace Pawnhollow;

/// <summary>Holds a single value of a storage together with its kind, so that it can be written and read alone.</summary>
internal sealed class StoredValue
{
    /// <summary>Holds nothing else.</summary>
    [Stored("value"), StoredWithType] public List<object?> Value { get; set; } = [];
}
