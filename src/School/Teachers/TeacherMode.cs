using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Lock of the teacher tools. A configured list has the codes; entering a later code makes it the current one, and those before it stop
/// working. The last code resets the list to the first one. The lock is open only while an adult uses the tools, and
/// <see cref="TeacherModeTimeout"/> closes it if the adult has left, so that no child finds the tools open.
/// </summary>
public sealed class TeacherMode(IAppDataStorage dataStorage, IReadOnlyList<int> codes) : IStartable
{
    private const string StorageKey = "TeacherMode";

    private TeacherModeState state = new();

    public event Action<bool>? TeacherModeChanged;

    public event Action? TeacherCodeChanged;

    /// <summary>Whether the teacher tools are unlocked.</summary>
    public bool Active
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            TeacherModeChanged.Raise(value);
        }
    }

    /// <summary>Whether there are codes that open the lock.</summary>
    public bool HasCodes => codes.Count > 0;

    /// <summary>Number of the current code in the list, from 1.</summary>
    public int CodeNumber => Current + 1;

    /// <summary>Index of the current code. Clamped, since the configured list may have become shorter.</summary>
    private int Current
    {
        get => Math.Clamp(state.CurrentCodeIndex, 0, Math.Max(codes.Count - 1, 0));
        set
        {
            if (state.CurrentCodeIndex == value) return;
            state.CurrentCodeIndex = value;
            dataStorage.Set(StorageKey, state);
            TeacherCodeChanged.Raise();
        }
    }

    public void Start() => state = dataStorage.GetOrCreateSafe<TeacherModeState>(StorageKey, dataStorage.Set);

    /// <summary>
    /// Returns whether a code opens the lock. The current code does, and each later one, which then becomes the current code. The last one
    /// resets the list to the first.
    /// </summary>
    public bool CheckCode(int code)
    {
        // 0 is never a code, even if it is configured: one tap on the keypad would open the lock.
        if (code <= 0 || codes.Count == 0) return false;
        if (code == codes[Current]) return true;
        if (code == codes[^1])
        {
            Current = 0;
            return true;
        }
        for (var i = Current + 1; i < codes.Count; i++)
        {
            if (codes[i] != code) continue;
            Current = i;
            return true;
        }
        return false;
    }

    /// <summary>Unlocks the teacher tools if the code is right. Returns whether they are unlocked.</summary>
    public bool TryToActivate(int code)
    {
        if (CheckCode(code)) Active = true;
        return Active;
    }
}
