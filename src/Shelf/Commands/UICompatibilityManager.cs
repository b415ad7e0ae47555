namespace Pawnhollow.Shelf;

/// <summary>
/// Lets a product do something before the first question comes over its game, and something after the last one has gone, however many there are in
/// between.
/// </summary>
/// <param name="beforeShowUIModal">What is done first. The question waits for it, and does not come when it fails.</param>
/// <param name="afterClosingUIModal">What is done last.</param>
public sealed class UICompatibilityManager(ICommand? beforeShowUIModal = null, ICommand? afterClosingUIModal = null)
{
    private readonly List<object> sources = [];
    private bool isBusy;

    /// <summary>Whose questions are open, in the order in which they came.</summary>
    public IReadOnlyList<object> Sources => sources;

    public Task ShowUIModal(object source, CancellationToken token = default, IProgress<float>? progress = null) => InTurn(async () =>
    {
        if (sources.Contains(source)) return;
        if (sources.Count == 0 && beforeShowUIModal is not null) await beforeShowUIModal.Execute(token, progress);
        sources.Add(source);
    }, token);

    public Task CloseUIModal(object source, CancellationToken token = default, IProgress<float>? progress = null) => InTurn(async () =>
    {
        sources.Remove(source);
        if (sources.Count == 0 && afterClosingUIModal is not null) await afterClosingUIModal.Execute(token, progress);
    }, token);

    /// <summary>Two that come at once must not both be the first.</summary>
    private async Task InTurn(Func<Task> work, CancellationToken token)
    {
        await Until(() => !isBusy, token);
        isBusy = true;
        try
        {
            await work();
        }
        finally
        {
            isBusy = false;
        }
    }
}
