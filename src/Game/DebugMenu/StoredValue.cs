namespace Pawnhollow;

/// <summary>Wraps one value of a storage with its type, so that it can be serialized alone.</summary>
internal sealed class StoredValue
{
    /// <summary>Always has exactly one element.</summary>
    [Stored("value"), StoredWithType] public List<object?> Value { get; set; } = [];
}
