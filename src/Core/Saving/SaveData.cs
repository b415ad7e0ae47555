using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>The record of one object. Savers with additional data derive their own record from it.</summary>
[Stored("SaveData")]
public class SaveData
{
    private const string TemplateMember = "template";

    [Stored("name")] public string Name { get; set; } = "";

    [Stored("version")] public string Version { get; set; } = "";

    /// <summary>Whether the object itself was active.</summary>
    [Stored("active")] public bool Active { get; set; }

    [Stored("fields")] public SaveDataField[] Fields { get; set; } = [];

    /// <summary>Name of the object's template. Null, which is not written, in older records and for objects that come from no map.</summary>
    [Stored(TemplateMember)] public string Template { get; set; } = null!;

    /// <summary>Compares two records without their template, which older versions did not write.</summary>
    public static bool AreSame(string one, string other)
    {
        return one == other || JToken.DeepEquals(WithoutTemplate(one), WithoutTemplate(other));

        static JToken? WithoutTemplate(string record)
        {
            try
            {
                var json = JToken.Parse(record);
                (json as JObject)?.Remove(TemplateMember);
                return json;
            }
            catch (JsonException)
            {
                return record;
            }
        }
    }
}
