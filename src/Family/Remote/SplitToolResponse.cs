using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>Answer of the remote configuration service.</summary>
public sealed class SplitToolResponse
{
    [Stored("result")] public SplitToolResult? Result { get; set; }

    /// <summary>Values by key, as unparsed JSON.</summary>
    [Stored("Content")] public Dictionary<string, JToken?>? Content { get; set; }
}
