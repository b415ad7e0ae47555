using System.Collections.ObjectModel;

namespace Pawnhollow.Core;

/// <summary>
/// A list that a service has sent. Entries that can't be read, or have lost their id, are left out. Then the list is not whole, and says
/// nothing about those who are missing in it.
/// </summary>
/// <example><code>
/// var classes = await Ask&lt;Told&lt;GroupInfo&gt;&gt;(HttpMethod.Get, null, token, "groups");
/// if (classes.IsKnownToLack(known)) Forget(known);
/// </code></example>
public sealed class ReceivedList<T> : Collection<T>
{
    /// <summary>Whether nothing was left out.</summary>
    public bool IsComplete { get; private set; } = true;

    /// <summary>Whether the service has told of all, and this one is not among them.</summary>
    public bool IsKnownToLack(T one) => IsComplete && !Contains(one);

    /// <summary>The same list in another form, and no more whole than this one.</summary>
    public ReceivedList<TOther> As<TOther>(Func<T, TOther> form)
    {
        ReceivedList<TOther> others = [.. this.Select(form)];
        others.IsComplete &= IsComplete;
        return others;
    }

    /// <summary>This list. When all that stood in it has got lost, nobody knows whether there is anything, and it fails as if no answer had come.</summary>
    public ReceivedList<T> ThrowIfNothingValid() => Count > 0 || IsComplete
        ? this
        : throw new UnreadableAnswerException($"Of a list of {typeof(T).Name} nothing has arrived that can be used.");

    protected override void InsertItem(int index, T item)
    {
        if (item is null or IHasId { Id: "" }) IsComplete = false;
        else base.InsertItem(index, item);
    }
}
