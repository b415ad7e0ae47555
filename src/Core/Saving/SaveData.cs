using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>What is saved of one object. A saver with more to keep derives its own record from this.</summary>
[Stored("SaveData")]
public class SaveData
{
    private const string TemplateMember = "template";

    [Stored("name")] public string Name { get; set; } = "";

    [Stored("version")] public string Version { get; set; } = "";

    /// <summary>Whether the object itself was awake.</summary>
    [Stored("active")] public bool Active { get; set; }

    [Stored("fields")] public SaveDataField[] Fields { get; set; } = [];

    /// <summary>From which template its object was made. Older records have none, nor have things that no map knows: null is not written here.</summary>
    [Stored(TemplateMember)] public string Template { get; set; } = null!;

    /// <summary>Whether two records say the same, also if an older game, which knows no templates, has written one of them.</summary>
    public static bool AreSame(string one, string other)
    {
        return one == other || JToken.DeepEquals(Bare(one), Bare(other));

        static JToken? Bare(string record)
        {
            try
            {
                var bare = JToken.Parse(record);
                (bare as JObject)?.Remove(TemplateMember);
                return bare;
            }
            catch (JsonException)
            {
                return record;
            }
        }
    }
}
