namespace Pawnhollow.Content;

/// <summary>Lets creatures giggle after they have startled a piece.</summary>
public static class GiggleExtensions
{
    /// <summary>Waits a moment, then plays the giggle animations one after the other.</summary>
    public static async Task Giggle(this IEnumerable<Animator> all)
    {
        await Seconds(0.35);
        foreach (var one in all.ToArray())
        {
            _ = one.Play("Giggle");
            await Seconds(0.06);
        }
    }
}
