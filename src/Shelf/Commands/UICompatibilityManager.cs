namespace Pawnhollow.Shelf;

/// <summary>Runs one command before the first modal opens and another after the last one has closed.</summary>
/// <param name="beforeShowUIModal">Runs before the first modal. The modal waits for it and does not open if it fails.</param>
/// <param name="afterClosingUIModal">Runs after the last modal has closed.</param>
public sealed class UICompatibilityManager(ICommand? beforeShowUIModal = null, ICommand? afterClosingUIModal = null)
{
    private readonly List<object> sources = [];
    private bool isBusy;

    /// <summary>Owners of the open modals, in the order of opening.</summary>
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

    /// <summary>Runs calls one at a time. Otherwise, two simultaneous calls would both count as the first modal.</summary>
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
