using System.Globalization;
using System.Numerics;

namespace Pawnhollow.Core;

/// <summary>A stored member of a component, which can be written into a record and read back from it.</summary>
public sealed class SaveableField
{
    private readonly StoredMember member;

    /// <summary>The member can be named as in the code or as in the file.</summary>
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

    /// <summary>The stored names of the component and of the member, by which a record finds it.</summary>
    public (string Component, string Member) Id { get; }

    /// <summary>All members of a component that are marked as stored.</summary>
    public static IEnumerable<SaveableField> AllOf(Component component) =>
        StoredMember.Of(component.GetType()).Select(member => new SaveableField(component, member));

    public SaveDataField Save() => new(Id.Component, Id.Member, member.Get(Component) switch
    {
        null when member.Type == typeof(string) => null,
        string text => text,
        bool flag => flag.ToString(),
        int number => number.ToString(CultureInfo.InvariantCulture),
        float number => number.ToString(CultureInfo.InvariantCulture),
        var value => FieldJsonSerializer.Plain.Serialize(value),
    });

    /// <summary>Fails when the text is no such value; the member then keeps the one it has.</summary>
    public void Load(SaveDataField stored)
    {
        var text = stored.Value ?? "";
        if (!member.HasSetter)
        {
            FieldJsonSerializer.Plain.Overwrite(text, member.Get(Component)!);
            return;
        }
        var value = member.Type == typeof(string) ? stored.Value
            : member.Type == typeof(bool) ? bool.Parse(text)
            : member.Type == typeof(int) ? ClampingIntConverter.Fit(BigInteger.Parse(Plain(text), CultureInfo.InvariantCulture))
            : member.Type == typeof(float) ? float.Parse(Plain(text), NumberStyles.Float, CultureInfo.InvariantCulture)
            : FieldJsonSerializer.Plain.Deserialize(text, member.Type);
        if (value is not null || member.IsNullable) member.Set(Component, value);
    }

    internal bool IsNamed(string name) => member.IsNamed(name);

    /// <summary>Old records hold numbers as their device wrote them: with a decimal comma, and in the north with a long minus.</summary>
    private static string Plain(string number)
    {
        number = number.Replace('\u2212', '-');
        return number.Count(sign => sign == ',') == 1 && !number.Contains('.') ? number.Replace(',', '.') : number;
    }

    private static StoredMember Find(Component component, string name) =>
        StoredMember.Of(component.GetType()).FirstOrDefault(member => member.IsNamed(name))
        ?? throw new InvalidOperationException($"no field or property {component}.{name} found");
}
