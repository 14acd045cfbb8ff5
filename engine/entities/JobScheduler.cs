using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Streethaul.Entities;

/// <summary>The body of a loop whose steps may run on several threads at the same time.</summary>
public interface IParallelWork
{
    void Execute(int index);
}

/// <summary>
/// Runs the steps of a loop on several threads. The calling thread does a part of them and returns when all are done, so the
/// code after the loop can use all results.
/// </summary>
public static class JobScheduler
{
    const int BatchesPerThread = 4, SpinsBeforeSleep = 2000, SpinsBeforeYield = 500, CacheLine = 16;

    /// <summary>
    /// Usually, up to four threads share a loop: most loops are over before more of them would be awake. More of them share one that has at
    /// least <see cref="StepsWorthThread"/> steps for each.
    /// </summary>
    const int UsualThreads = 4, StepsWorthThread = 40;

    internal static readonly int MaxThreads = Environment.ProcessorCount;

    static readonly Lock gate = new();
    static readonly List<Helper> helpers = [];

    /// <summary>
    /// For each thread, how many batches of its share are left. Each value has a cache line of its own. Threads begin with their own share,
    /// so in each loop they find the same entities in their cache.
    /// </summary>
    static readonly int[] shares = new int[MaxThreads * CacheLine];

    static IParallelWork work = null!;
    static int steps, maxThreads = Math.Max(MaxThreads - 1, 1), threads, unfinished, current;

    /// <summary>The number of the last loop that helper threads may join.</summary>
    static volatile int loop;
    static Exception? failure;

    [ThreadStatic] static int worker;
    [ThreadStatic] static long order;
    [ThreadStatic] static bool isInLoop;

    /// <summary>The number of the current thread: 0 for those that start loops, 1 and up for helper threads.</summary>
    internal static int Worker => worker;

    /// <summary>
    /// Tells where in a loop the current thread is. Sorted by it, results are in the order that a single thread would give.
    /// </summary>
    internal static long Order => order;

    /// <summary>The largest number of threads that share a loop, including the calling one.</summary>
    public static int ThreadCount
    {
        get => maxThreads;
        set
        {
            lock (gate)
                maxThreads = Math.Clamp(value, 1, MaxThreads);
        }
    }

    /// <summary>A loop that is too short to share runs on its own thread, and so does one inside another loop.</summary>
    static bool CanShare(int count) => count >= 4 && maxThreads > 1 && worker == 0 && !isInLoop;

    /// <param name="isShared">False runs the whole loop on the calling thread.</param>
    /// <returns>The estimated time of the loop on a single thread in milliseconds, derived from the calling thread's part.</returns>
    public static double Run(IParallelWork body, int count, bool isShared = true)
    {
        if (count == 0)
            return 0;
        var start = Stopwatch.GetTimestamp();
        if (!isShared || !CanShare(count) || !gate.TryEnter())
        {
            RunHere(body, count);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        try
        {
            threads = Math.Min(Math.Max(UsualThreads, count / StepsWorthThread), maxThreads);
            while (helpers.Count < threads - 1)
                StartHelper();
            // The work is set first: a helper that is still searching the last loop may take a batch as soon as its share is written.
            work = body;
            steps = count;
            unfinished = threads * BatchesPerThread;
            current++;
            for (var i = 0; i < threads; i++)
                Volatile.Write(ref shares[i * CacheLine], BatchesPerThread);
            Interlocked.Exchange(ref loop, current);
            for (var i = 0; i < threads - 1; i++)
                helpers[i].Wake();

            var done = RunBatches();
            var milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            WaitForHelpers();
            // What this thread adds to a list after the loop comes behind the results of all batches.
            order = (long)current << 32 | uint.MaxValue;
            if (Interlocked.Exchange(ref failure, null) is { } error)
                ExceptionDispatchInfo.Throw(error);
            return milliseconds * count / Math.Max(done, 1);
        }
        finally
        {
            gate.Exit();
        }
    }

    /// <summary>
    /// Waits at first without giving up the processor: a thread may get it back only after milliseconds, and most helpers finish at once.
    /// </summary>
    static void WaitForHelpers()
    {
        for (var spins = 0; Volatile.Read(ref unfinished) > 0; spins++)
        {
            if (spins < SpinsBeforeYield)
                Thread.SpinWait(10);
            else
                Thread.Yield();
        }
    }

    static void RunHere(IParallelWork body, int count)
    {
        var isNested = isInLoop;
        isInLoop = true;
        try
        {
            for (var i = 0; i < count; i++)
                body.Execute(i);
        }
        finally
        {
            isInLoop = isNested;
        }
    }

    /// <summary>Throws inside a parallel loop. Work whose result must not depend on the number of threads calls it.</summary>
    internal static void ThrowInLoops()
    {
        if (isInLoop)
            throw new InvalidOperationException("Entities must be created one after another, not in a parallel loop.");
    }

    /// <summary>Does batches until none is left. Returns the number of steps done.</summary>
    static int RunBatches()
    {
        var done = 0;
        for (var i = 0; i < threads; i++)
        {
            var owner = (worker + i) % threads;
            ref var share = ref shares[owner * CacheLine];
            for (var left = Take(ref share); left >= 0; left = Take(ref share))
                done += RunBatch(owner * BatchesPerThread + BatchesPerThread - 1 - left);
        }
        return done;
    }

    /// <summary>
    /// Takes one of the pieces of work that several threads share. Returns how many are left after it, or less than 0 if all were taken.
    /// </summary>
    internal static int Take(ref int left) => Volatile.Read(ref left) > 0 ? Interlocked.Decrement(ref left) : -1;

    static int RunBatch(int batch)
    {
        int batches = threads * BatchesPerThread, first = steps * batch / batches, end = steps * (batch + 1) / batches;
        order = (long)current << 32 | (uint)batch;
        isInLoop = true;
        try
        {
            for (var i = first; i < end; i++)
                work.Execute(i);
        }
        catch (Exception error)
        {
            failure = error;
        }
        isInLoop = false;
        Interlocked.Decrement(ref unfinished);
        return end - first;
    }

    static void StartHelper()
    {
        var helper = new Helper(helpers.Count + 1);
        helpers.Add(helper);
        // UnsafeStart, because Start would pass on the current host to the helper, which would then keep it in memory.
        new Thread(helper.Help) { IsBackground = true, Name = "Job " + helpers.Count }.UnsafeStart();
    }

    sealed class Helper(int number)
    {
        readonly object sleepLock = new();
        int sleeps;

        /// <summary>
        /// Wakes the helper without ever waiting for it. If it is just falling asleep or waking up, it misses
        /// this loop, and the others do its share.
        /// </summary>
        public void Wake()
        {
            if (Volatile.Read(ref sleeps) == 0 || !Monitor.TryEnter(sleepLock))
                return;
            Monitor.Pulse(sleepLock);
            Monitor.Exit(sleepLock);
        }

        public void Help()
        {
            worker = number;
            var seen = 0;
            while (true)
            {
                for (var spins = 0; loop == seen && spins < SpinsBeforeSleep; spins++)
                    Thread.SpinWait(20);
                if (loop == seen)
                    SleepUntilAfter(seen);
                seen = loop;
                if (number < threads)
                    RunBatches();
            }
        }

        void SleepUntilAfter(int seen)
        {
            lock (sleepLock)
            {
                Interlocked.Exchange(ref sleeps, 1);
                while (loop == seen)
                    Monitor.Wait(sleepLock);
                Volatile.Write(ref sleeps, 0);
            }
        }
    }
}
