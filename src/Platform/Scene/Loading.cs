using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Work that runs in the background. Awaiting it throws <see cref="LoadingException"/> if it fails.</summary>
public class Loading : Wait
{
    internal Loading() { }

    public bool IsDone { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; internal set; }

    /// <summary>Why it failed; null if it didn't.</summary>
    public string? Error { get; private set; }

    internal void Finish()
    {
        IsDone = true;
        Progress = 1;
    }

    internal void Fail(string error)
    {
        Error = error;
        Finish();
    }

    /// <summary>
    /// Runs the next step on the main thread when the work is done. An exception in either of them fails the loading. With a stepped clock,
    /// the frame waits for the work, so that tests can count frames.
    /// </summary>
    /// <param name="later">Whether the next step waits for a later frame even if the work is already done.</param>
    internal void After(Task work, Action next, bool later = true)
    {
        bool needsNoWait = work.IsCompleted || Host.Options.IsStepped;
        if (!needsNoWait)
            work.ContinueWith(_ => GoOn(), TaskScheduler.FromCurrentSynchronizationContext());
        else if (later)
            Frame.Post(GoOn);
        else
            GoOn();

        void GoOn()
        {
            try
            {
                work.GetAwaiter().GetResult();
                next();
            }
            catch (Exception exception)
            {
                Log.Error(exception);
                Fail(exception.Message);
            }
        }
    }

    internal override bool IsOver(in WaitStart start) => IsDone;
}

/// <summary>Awaiting it returns the result or throws <see cref="LoadingException"/>.</summary>
public class Loading<T> : Loading where T : class
{
    internal Loading() { }

    public T? Result { get; internal set; }

    public new ResultAwaiter GetAwaiter() => new(this);

    internal void Finish(T? result)
    {
        Result = result;
        Finish();
    }

    public readonly struct ResultAwaiter(Loading<T> loading) : INotifyCompletion
    {
        public bool IsCompleted => loading.IsDone;

        public void OnCompleted(Action continuation) => Waiters.Add(loading, continuation);
        public T? GetResult() => loading.Error is { } error ? throw new LoadingException(error) : loading.Result;
    }
}

public sealed class LoadingException(string message) : Exception(message);
