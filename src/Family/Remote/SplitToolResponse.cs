using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>What can be changed without a new release, as the service answers it.</summary>
public sealed class SplitToolResponse
{
    [Stored("result")] public SplitToolResult? Result { get; set; }

    /// <summary>Each value stays the JSON that it was.</summary>
    [Stored("Content")] public Dictionary<string, JToken?>? Content { get; set; }
}
