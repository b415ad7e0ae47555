namespace Pawnhollow.Core;

/// <summary>The result of an operation that returns its error instead of throwing it.</summary>
public readonly struct Result<T, TError> where TError : Exception
{
    private readonly T value;
    private readonly TError error;

    private Result(T value, TError error, bool isSuccess)
    {
        this.value = value;
        this.error = error;
        IsSuccess = isSuccess;
    }

    public bool IsSuccess { get; }

    public static Result<T, TError> Success(T value) => new(value, null!, true);

    public static Result<T, TError> Error(TError error) => new(default!, error, false);

    public static implicit operator Result<T, TError>(T value) => Success(value);

    public static implicit operator Result<T, TError>(TError error) => Error(error);

    /// <summary>Calls one of the functions, depending on <see cref="IsSuccess"/>, and returns its result.</summary>
    public TResult Match<TResult>(Func<T, TResult> success, Func<TError, TResult> failure) => IsSuccess ? success(value) : failure(error);

    public void Match(Action<T> success, Action<TError> failure)
    {
        if (IsSuccess) success(value);
        else failure(error);
    }

    public T SuccessValueOr(T fallback) => IsSuccess ? value : fallback;
}
