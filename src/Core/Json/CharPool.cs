using System.Buffers;
using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>Reuses buffers for the thousands of small JSON texts in a save.</summary>
internal sealed class CharPool : IArrayPool<char>
{
    public static CharPool Shared { get; } = new();

    public char[] Rent(int minimumLength) => ArrayPool<char>.Shared.Rent(minimumLength);

    public void Return(char[]? array)
    {
        if (array is not null) ArrayPool<char>.Shared.Return(array);
    }
}
