namespace Pawnhollow.Framework;

/// <summary>
/// A modal sheet that returns an answer. Create a new instance each time. It takes no answer in its first moments, before anybody can have
/// read it.
/// </summary>
/// <param name="name">Object name, for code and tests.</param>
/// <param name="dismissed">Answer if the sheet is closed without one. Must be the answer that changes nothing.</param>
public abstract class Sheet<T>(string name, T dismissed) : Sheet(name, isQuestion: true)
{
    public T Answer { get; private set; } = dismissed;

    /// <summary>Whether only an adult can answer it with yes, as with a parental gate.</summary>
    protected internal virtual bool IsGate => false;

    /// <summary>Sets the answer and closes the sheet. Only the first answer counts.</summary>
    protected void CloseWith(T answer)
    {
        if (IsClosing) return;
        Answer = answer;
        Close();
    }
}
