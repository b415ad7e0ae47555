namespace Pawnhollow.Core;

/// <summary>A component that is notified before its stored members are saved and after they were loaded.</summary>
public interface ISaveCallbackReceiver
{
    void OnBeforeSave()
    {
    }

    /// <summary>Called when all known stored values were restored.</summary>
    void OnAfterLoad();
}
