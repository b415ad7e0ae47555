using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// The padlock before the teacher's tools. The codes that open it stand in a list in the settings. Once a later code has been used on this
/// device, those before it no longer open it, and the last one lets the list begin again. It stays open for the grown-ups who sign in, and is
/// closed whenever a pupil is greeted.
/// </summary>
public sealed class TeacherMode(IFullDataStorage dataStorage, LoginAccessMode mode, IReadOnlyList<int> codes) : IStartable
{
    private const string StorageKey = "TeacherMode";

    private TeacherModeState state = new();
    private bool isOpen;

    public event Action<bool>? TeacherModeChanged;

    public event Action? TeacherCodeChanged;

    /// <summary>Whether the tools are open.</summary>
    public bool Active
    {
        get => isOpen;
        set
        {
            var before = isOpen;
            isOpen = value;
            if (!mode.IsOffline)
            {
                state.Active = value;
                dataStorage.Set(StorageKey, state);
            }
            if (before != value) TeacherModeChanged.Raise(value);
        }
    }

    /// <summary>Whether any code can open it.</summary>
    public bool HasCodes => codes.Count > 0;

    /// <summary>Which code of the list is asked for, from 1.</summary>
    public int CodeNumber => Current + 1;

    /// <summary>The list may have become shorter since.</summary>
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

    public void Start()
    {
        if (!dataStorage.HasKey(StorageKey)) return;
        state = dataStorage.GetSafe<TeacherModeState>(StorageKey, (key, made) => dataStorage.Set(key, made));
        // Older games have stored it open wherever they were started without services.
        isOpen = state.Active && !mode.IsOffline;
    }

    /// <summary>Whether a code opens it now. A keypad without digits reads 0, and that is no code.</summary>
    public bool CheckCode(int code)
    {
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
}
