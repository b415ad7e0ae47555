using System.Collections.ObjectModel;

namespace Pawnhollow.Core;

/// <summary>
/// A list that a service has sent. Entries that can't be read, or have lost their id, are left out. Then the list is not whole, and says
/// nothing about those who are missing in it.
/// </summary>
/// <example><code>
/// var classes = await Ask&lt;Told&lt;GroupInfo&gt;&gt;(HttpMethod.Get, null, token, "groups");
/// if (classes.Lacks(known)) Forget(known);
/// </code></example>
public sealed class Told<T> : Collection<T>
{
    /// <summary>Whether nothing was left out.</summary>
    public bool IsWhole { get; private set; } = true;

    /// <summary>Whether the service has told of all, and this one is not among them.</summary>
    public bool Lacks(T one) => IsWhole && !Contains(one);

    /// <summary>The same list in another form, and no more whole than this one.</summary>
    public Told<TOther> As<TOther>(Func<T, TOther> form)
    {
        Told<TOther> others = [.. this.Select(form)];
        others.IsWhole &= IsWhole;
        return others;
    }

    /// <summary>This list. When all that stood in it has got lost, nobody knows whether there is anything, and it fails as if no answer had come.</summary>
    public Told<T> ExpectAnswer() => Count > 0 || IsWhole
        ? this
        : throw new UnreadableAnswerException($"Of a list of {typeof(T).Name} nothing has arrived that can be used.");

    protected override void InsertItem(int index, T item)
    {
        if (item is null or IIdentified { Id: "" }) IsWhole = false;
        else base.InsertItem(index, item);
    }
}
