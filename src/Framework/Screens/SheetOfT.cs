namespace Pawnhollow.Framework;

/// <summary>A sheet that asks for something. It is made anew each time, and takes no answer before one could read it.</summary>
/// <param name="name">Its name.</param>
/// <param name="dismissed">The answer when it is left without one: that which changes nothing.</param>
public abstract class Sheet<T>(string name, T dismissed) : Sheet(name, isQuestion: true)
{
    public T Answer { get; private set; } = dismissed;

    /// <summary>Whether its yes comes only from a grown-up.</summary>
    protected internal virtual bool IsGate => false;

    /// <summary>Answers, and goes. Only the first answer counts.</summary>
    protected void CloseWith(T answer)
    {
        if (IsClosing) return;
        Answer = answer;
        Close();
    }
}
