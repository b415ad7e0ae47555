namespace Pawnhollow.LocalServices;

/// <summary>Lets everything go wrong that goes wrong in the world, at the touch of a switch.</summary>
public sealed class FaultInjection
{
    private int waiting;

    public FaultMode FaultMode { get; set; }

    /// <summary>How long a slow service takes: longer than anybody waits.</summary>
    public TimeSpan Delay { get; set; } = TimeSpan.FromSeconds(25);

    /// <summary>By whose seconds a slow service is slow.</summary>
    public TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Which addresses have trouble; all, unless a text is named that they must hold.</summary>
    public string Only { get; set; } = "";

    /// <summary>Whether the table of the children of all families seems to be empty.</summary>
    public bool ForgetsChildren { get; set; }

    /// <summary>What the configuration of the family answers, one of <see cref="ConfigurationAnswers"/>.</summary>
    public string Configuration { get; set; } = ConfigurationAnswers.Winter;

    /// <summary>How long a new token lives at school. That of a family lives for a month.</summary>
    public TimeSpan SchoolTokens { get; set; } = TimeSpan.FromHours(1);

    /// <summary>As long as it has not ended, nobody gets an answer.</summary>
    public Task Gate { get; set; } = Task.CompletedTask;

    /// <summary>As long as it has not ended, whatever is to be changed is changed, but nobody hears of it.</summary>
    public Task Silence { get; set; } = Task.CompletedTask;

    /// <summary>How many want an answer that does not come yet.</summary>
    public int Waiting => waiting;

    internal async Task Answer(HttpContext context, RequestDelegate next)
    {
        if (!context.Request.Path.Value!.Contains(Only, StringComparison.Ordinal))
        {
            await next(context);
            return;
        }
        await Wait(Gate, context);
        if (Silence.IsCompleted || HttpMethods.IsGet(context.Request.Method))
        {
            await AnswerNow(context, next);
            return;
        }
        var (answer, line) = (new MemoryStream(), context.Response.Body);
        context.Response.Body = answer;
        await AnswerNow(context, next);
        context.Response.Body = line;
        await Wait(Silence, context);
        answer.Position = 0;
        await answer.CopyToAsync(line, context.RequestAborted);
    }

    /// <summary>A service keeps silent in the middle of its answer.</summary>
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
            case var _ when context.Request.Path == InvalidAnswers.BackSoon:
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
                await InvalidAnswers.LeaveGaps(context, next);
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
                // What stands before a real service, and answers for it, speaks no JSON.
                await context.Response.WriteAsync($"<html><body><h1>{(int)FaultMode}</h1></body></html>");
                break;
        }
    }
}
