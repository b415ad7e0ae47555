namespace Pawnhollow.LocalServices;

/// <summary>Simulates failures of the services, such as slow, missing or invalid responses.</summary>
public sealed class FaultInjection
{
    private int waiting;

    public FaultMode FaultMode { get; set; }

    /// <summary>Delay of a slow service. The default is longer than the usual request timeout of the game.</summary>
    public TimeSpan Delay { get; set; } = TimeSpan.FromSeconds(25);

    /// <summary>Clock that measures <see cref="Delay"/>.</summary>
    public TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Faults apply only to paths that contain this text. Empty means all paths.</summary>
    public string PathFilter { get; set; } = "";

    /// <summary>Whether the family service behaves as if no family had any children.</summary>
    public bool HidesChildren { get; set; }

    /// <summary>The response of the remote configuration, one of <see cref="ConfigurationAnswers"/>.</summary>
    public string Configuration { get; set; } = ConfigurationAnswers.Winter;

    /// <summary>Lifetime of a new access token for schools. Family tokens are valid for 30 days.</summary>
    public TimeSpan SchoolTokenLifetime { get; set; } = TimeSpan.FromHours(1);

    /// <summary>Requests are not handled until this task completes.</summary>
    public Task RequestGate { get; set; } = Task.CompletedTask;

    /// <summary>
    /// Until this task completes, the responses to requests that change data are held back. The changes themselves are made at once.
    /// </summary>
    public Task ResponseGate { get; set; } = Task.CompletedTask;

    /// <summary>Number of requests whose response is delayed at the moment.</summary>
    public int DelayedCount => waiting;

    internal async Task Answer(HttpContext context, RequestDelegate next)
    {
        if (context.Request.Path != InvalidAnswers.MaintenancePath && !context.Request.Path.Value!.Contains(PathFilter, StringComparison.Ordinal))
        {
            await next(context);
            return;
        }
        await Wait(RequestGate, context);
        if (ResponseGate.IsCompleted || HttpMethods.IsGet(context.Request.Method))
        {
            await AnswerNow(context, next);
            return;
        }
        var (buffer, body) = (new MemoryStream(), context.Response.Body);
        context.Response.Body = buffer;
        await AnswerNow(context, next);
        context.Response.Body = body;
        await Wait(ResponseGate, context);
        buffer.Position = 0;
        await buffer.CopyToAsync(body, context.RequestAborted);
    }

    /// <summary>Interrupts a response for some time.</summary>
    internal Task Pause(TimeSpan time, HttpContext context) => Wait(Task.Delay(time, context.RequestAborted), context);

    private async Task Wait(Task end, HttpContext context)
    {
        Interlocked.Increment(ref waiting);
        try
        {
            await end.WaitAsync(context.RequestAborted);
        }
        finally
        {
            Interlocked.Decrement(ref waiting);
        }
    }

    private async Task AnswerNow(HttpContext context, RequestDelegate next)
    {
        switch (FaultMode)
        {
            case var _ when context.Request.Path == InvalidAnswers.MaintenancePath:
                await context.Response.WriteAsync("We are back soon.");
                break;
            case FaultMode.None:
                await next(context);
                break;
            case FaultMode.Slow:
                await Wait(Task.Delay(Delay, Clock, context.RequestAborted), context);
                await next(context);
                break;
            case FaultMode.MissingItems:
                await InvalidAnswers.ReplaceFirstItemsWithNull(context, next);
                break;
            case FaultMode.ConnectionDropped:
                context.Abort();
                break;
            case var _ when InvalidAnswers.All.TryGetValue(FaultMode, out var send):
                await send(context.Response);
                break;
            default:
                context.Response.StatusCode = (int)FaultMode;
                if (FaultMode == FaultMode.TooManyRequests) context.Response.Headers.RetryAfter = "5";
                // Proxies and gateways answer with HTML instead of JSON.
                await context.Response.WriteAsync($"<html><body><h1>{(int)FaultMode}</h1></body></html>");
                break;
        }
    }
}
