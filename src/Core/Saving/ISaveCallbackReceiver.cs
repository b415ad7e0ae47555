namespace Pawnhollow.Core;

/// <summary>A component that wants to know when its stored members are saved or have been loaded.</summary>
public interface ISaveCallbackReceiver
{
    void OnBeforeSave();

    /// <summary>Every stored value that is known has been written back.</summary>
    void OnAfterLoad();
}
