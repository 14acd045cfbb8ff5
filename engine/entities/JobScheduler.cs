using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Streethaul.Entities;

/// <summary>A loop body whose steps may run side by side.</summary>
public interface IParallelWork
{
    void Execute(int index);
}

/// <summary>
/// Spreads the steps of a loop over the cores. The caller takes part and goes on when the last step is done,
/// so code after a loop sees all it did, and there is nothing to wait for later.
/// </summary>
public static class JobScheduler
{
    const int BatchesPerThread = 4, SpinsBeforeSleep = 2000, SpinsBeforeYield = 500, CacheLine = 16;

    internal static readonly int MaxThreads = Environment.ProcessorCount;

    static readonly Lock gate = new();
    static readonly List<Helper> helpers = [];

    /// <summary>Per thread, on a cache line of its own: how many batches of its share nobody has taken yet.
    /// A thread starts with its own share, so that it finds the same entities in its cache loop after loop.</summary>
    static readonly int[] shares = new int[MaxThreads * CacheLine];

    static IParallelWork work = null!;
    static int steps, threads = Math.Clamp(MaxThreads - 1, 1, 4), unfinished, current;

    /// <summary>Number of the last loop that helpers may join.</summary>
    static volatile int loop;
    static Exception? failure;

    [ThreadStatic] static int worker;
    [ThreadStatic] static long order;
    [ThreadStatic] static bool isInLoop;

    /// <summary>0 on the threads that start loops, 1 and up on the helpers.</summary>
    internal static int Worker => worker;

    /// <summary>Grows along the order in which the same work would run on one thread.</summary>
    internal static long Order => order;

    /// <summary>How many threads share a loop, the caller among them.</summary>
    public static int ThreadCount
    {
        get => threads;
        set
        {
            lock (gate)
                threads = Math.Clamp(value, 1, MaxThreads);
        }
    }

    /// <param name="isShared">False keeps the loop on the calling thread.</param>
    /// <returns>The milliseconds that the loop takes on a single thread, as far as the caller's part of it tells.</returns>
    public static double Run(IParallelWork body, int count, bool isShared = true)
    {
        long start = Stopwatch.GetTimestamp();
        // A loop too short to share, or one inside another loop, runs here.
        if (!isShared || count < 4 || threads == 1 || worker != 0 || isInLoop || !gate.TryEnter())
        {
            RunHere(body, count);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        try
        {
            while (helpers.Count < threads - 1)
                StartHelper();
            // A helper still looking for work of the last loop may take a batch as soon as its share is written.
            work = body;
            steps = count;
            unfinished = threads * BatchesPerThread;
            current++;
            for (int i = 0; i < threads; i++)
                Volatile.Write(ref shares[i * CacheLine], BatchesPerThread);
            Interlocked.Exchange(ref loop, current);
            foreach (Helper helper in helpers)
                helper.Wake();

            int done = TakePart();
            double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            WaitForHelpers();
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

    /// <summary>Who gives his processor away may get it back only after milliseconds, and most helpers are done at once.</summary>
    static void WaitForHelpers()
    {
        for (int spins = 0; Volatile.Read(ref unfinished) > 0; spins++)
        {
            if (spins < SpinsBeforeYield)
                Thread.SpinWait(10);
            else
                Thread.Yield();
        }
    }

    static void RunHere(IParallelWork body, int count)
    {
        bool isNested = isInLoop;
        isInLoop = true;
        try
        {
            for (int i = 0; i < count; i++)
                body.Execute(i);
        }
        finally
        {
            isInLoop = isNested;
        }
    }

    /// <summary>
    /// For what must come out the same however many threads there are, and so has no place in a loop that may run side by side.
    /// </summary>
    internal static void RefuseInLoops()
    {
        if (isInLoop)
            throw new InvalidOperationException("Entities are created one after another, not from a parallel loop.");
    }

    /// <summary>Returns how many steps it did.</summary>
    static int TakePart()
    {
        int done = 0;
        for (int i = 0; i < threads; i++)
        {
            int owner = (worker + i) % threads;
            ref int share = ref shares[owner * CacheLine];
            // Whoever counts a share down to n >= 0 owns its batch n in the loop that is running.
            while (Volatile.Read(ref share) > 0 && Interlocked.Decrement(ref share) is var left and >= 0)
                done += RunBatch(owner * BatchesPerThread + BatchesPerThread - 1 - left);
        }
        return done;
    }

    static int RunBatch(int batch)
    {
        int batches = threads * BatchesPerThread, first = steps * batch / batches, end = steps * (batch + 1) / batches;
        order = (long)current << 32 | (uint)batch;
        isInLoop = true;
        try
        {
            for (int i = first; i < end; i++)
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
        // A plain start would hand the helper the host of whoever needed it first, and keep that host alive.
        new Thread(helper.Help) { IsBackground = true, Name = "Job " + helpers.Count }.UnsafeStart();
    }

    sealed class Helper(int number)
    {
        readonly object bed = new();
        int sleeps;

        /// <summary>
        /// Never waits for the helper: one that is just falling asleep or getting up misses the loop, and others do its share.
        /// </summary>
        public void Wake()
        {
            if (Volatile.Read(ref sleeps) == 0 || !Monitor.TryEnter(bed))
                return;
            Monitor.Pulse(bed);
            Monitor.Exit(bed);
        }

        public void Help()
        {
            worker = number;
            int seen = 0;
            while (true)
            {
                for (int spins = 0; loop == seen && spins < SpinsBeforeSleep; spins++)
                    Thread.SpinWait(20);
                if (loop == seen)
                    SleepUntilAfter(seen);
                seen = loop;
                if (number < threads)
                    TakePart();
            }
        }

        void SleepUntilAfter(int seen)
        {
            lock (bed)
            {
                Interlocked.Exchange(ref sleeps, 1);
                while (loop == seen)
                    Monitor.Wait(bed);
                Volatile.Write(ref sleeps, 0);
            }
        }
    }
}
