using System.Globalization;
using System.Numerics;

namespace Pawnhollow.Core;

/// <summary>A [Stored] member of a component, which can be written to a record and read back.</summary>
public sealed class SaveableField
{
    private readonly StoredMember member;

    /// <summary>`name` is the C# name or the stored name of the member.</summary>
    public SaveableField(Component component, string name) : this(component, Find(component, name))
    {
    }

    private SaveableField(Component component, StoredMember member)
    {
        Component = component;
        this.member = member;
        Id = (StoredMember.NameOf(component.GetType()), member.Name);
    }

    public Component Component { get; }

    /// <summary>The stored names of component and member, which identify the member in a record.</summary>
    public (string Component, string Member) Id { get; }

    public static IEnumerable<SaveableField> AllOf(Component component) =>
        StoredMember.Of(component.GetType()).Select(member => new SaveableField(component, member));

    public SaveDataField Save() => new(Id.Component, Id.Member, member.Get(Component) switch
    {
        null when member.Type == typeof(string) => null,
        string text => text,
        bool flag => flag.ToString(),
        int number => number.ToString(CultureInfo.InvariantCulture),
        float number => number.ToString(CultureInfo.InvariantCulture),
        var value => FieldJsonSerializer.Untyped.Serialize(value),
    });

    /// <summary>Throws if the text is not a valid value. The member keeps its current one then.</summary>
    public void Load(SaveDataField stored)
    {
        var text = stored.Value ?? "";
        if (!member.HasSetter)
        {
            FieldJsonSerializer.Untyped.Overwrite(text, member.Get(Component)!);
            return;
        }
        var value = member.Type == typeof(string) ? stored.Value
            : member.Type == typeof(bool) ? bool.Parse(text)
            : member.Type == typeof(int) ? ClampingIntConverter.Fit(BigInteger.Parse(Normalize(text), CultureInfo.InvariantCulture))
            : member.Type == typeof(float) ? float.Parse(Normalize(text), NumberStyles.Float, CultureInfo.InvariantCulture)
            : FieldJsonSerializer.Untyped.Deserialize(text, member.Type);
        if (value is not null || member.IsNullable) member.Set(Component, value);
    }

    internal bool IsNamed(string name) => member.IsNamed(name);

    /// <summary>
    /// Old records contain numbers in the format of their device: with a decimal comma, and in Scandinavian languages with U+2212 as the
    /// minus sign.
    /// </summary>
    private static string Normalize(string number)
    {
        number = number.Replace('\u2212', '-');
        return number.Count(sign => sign == ',') == 1 && !number.Contains('.') ? number.Replace(',', '.') : number;
    }

    private static StoredMember Find(Component component, string name) =>
        StoredMember.Of(component.GetType()).FirstOrDefault(member => member.IsNamed(name))
        ?? throw new InvalidOperationException($"There is no stored field or property {component}.{name}.");
}
