using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Streethaul.Entities;

/// <summary>
/// A list to which jobs add items on several threads, and which is read afterwards. The items are read in the order in which a single
/// thread would have added them, so results don't depend on the number of cores.
/// </summary>
public sealed class ParallelList<T>
{
    /// <summary>
    /// The first capacity. With less, lists with few items would still grow now and then after a long time, and allocate memory.
    /// </summary>
    const int Room = 16;

    sealed class Lane
    {
        internal readonly List<T> Items = new(Room);
        internal readonly List<(long Order, int First)> Runs = new(Room);
    }

    readonly Lane[] lanes = [.. Enumerable.Range(0, JobScheduler.MaxThreads).Select(_ => new Lane())];
    readonly List<(long Order, Lane Lane, int First, int End)> runs = new(4 * Room);

    public void Add(T item)
    {
        var lane = lanes[JobScheduler.Worker];
        if (lane.Runs.Count == 0 || lane.Runs[^1].Order != JobScheduler.Order)
            lane.Runs.Add((JobScheduler.Order, lane.Items.Count));
        lane.Items.Add(item);
    }

    public int Count
    {
        get
        {
            var count = 0;
            foreach (var lane in lanes)
                count += lane.Items.Count;
            return count;
        }
    }

    public void Clear()
    {
        foreach (var lane in lanes)
        {
            lane.Items.Clear();
            lane.Runs.Clear();
        }
    }

    public Enumerator GetEnumerator()
    {
        runs.Clear();
        foreach (var lane in lanes)
            for (var i = 0; i < lane.Runs.Count; i++)
                runs.Add((lane.Runs[i].Order, lane, lane.Runs[i].First,
                    i + 1 < lane.Runs.Count ? lane.Runs[i + 1].First : lane.Items.Count));
        runs.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        return new Enumerator(this);
    }

    public ref struct Enumerator(ParallelList<T> list)
    {
        Span<T> run;
        int next, item;

        public readonly ref T Current => ref run[item];

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool MoveNext()
        {
            if (++item < run.Length)
                return true;
            if (next == list.runs.Count)
                return false;
            var (_, lane, first, end) = list.runs[next++];
            run = CollectionsMarshal.AsSpan(lane.Items)[first..end];
            item = 0;
            return true;
        }
    }
}
