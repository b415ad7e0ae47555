using System.Collections.ObjectModel;

namespace Pawnhollow.Core;

/// <summary>
/// A list from a service without its invalid entries (null or no id). If any were dropped, <see cref="IsComplete"/> is false: an item that
/// is missing here may still exist, so don't delete it.
/// </summary>
/// <example><code>
/// var classes = await Ask&lt;ReceivedList&lt;GroupInfo&gt;&gt;(HttpMethod.Get, null, token, "groups");
/// if (classes.IsKnownToLack(known)) Forget(known);
/// </code></example>
public sealed class ReceivedList<T> : Collection<T>
{
    /// <summary>False if invalid entries were dropped.</summary>
    public bool IsComplete { get; private set; } = true;

    /// <summary>Whether the item certainly does not exist: the list is complete and does not contain it.</summary>
    public bool IsKnownToLack(T item) => IsComplete && !Contains(item);

    /// <summary>Converts the entries. The result is incomplete if this list is.</summary>
    public ReceivedList<TOther> As<TOther>(Func<T, TOther> form)
    {
        ReceivedList<TOther> others = [.. this.Select(form)];
        others.IsComplete &= IsComplete;
        return others;
    }

    /// <summary>Returns this list, but throws if all its entries were invalid: then it is unknown whether there are any.</summary>
    public ReceivedList<T> ThrowIfNothingValid() => Count > 0 || IsComplete
        ? this
        : throw new UnreadableAnswerException($"All entries of a list of {typeof(T).Name} were invalid.");

    protected override void InsertItem(int index, T item)
    {
        if (item is null or IHasId { Id: "" }) IsComplete = false;
        else base.InsertItem(index, item);
    }
}
