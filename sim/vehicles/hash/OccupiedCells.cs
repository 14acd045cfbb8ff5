using System.Numerics;
using System.Runtime.CompilerServices;

namespace Streethaul.Sim.Vehicles;

/// <summary>
/// Tells which cells of the ground grid have cars. PERF: most cells have none, and the map of all cars takes much longer to tell that.
/// </summary>
public sealed class OccupiedCells
{
    // Each cell has a bit, and the cells with the same X form a row. Cells that are kilometres apart share a bit, so an empty cell may look
    // occupied.
    const int Rows = 512;
    const int BitsOfRow = 512;
    const int BitsOfWord = 64;

    readonly ulong[] words = new ulong[Rows * BitsOfRow / BitsOfWord];

    public void Clear() => Array.Clear(words);

    /// <summary>Safe on all threads.</summary>
    public void Add(HashCell cell)
    {
        var bit = BitOf(cell.X, cell.Z);
        ref var word = ref WordOf(bit);
        if ((word & 1UL << bit) == 0) // PERF: mostly, another car is in the same cell, and it takes long to lock the memory.
            Interlocked.Or(ref word, 1UL << bit);
    }

    /// <summary>Finds the occupied cells in the rectangle between two cells.</summary>
    public Found Between(HashCell first, HashCell last) => new(this, first, last);

    static int BitOf(int x, int z) => x * BitsOfRow + z;

    ref ulong WordOf(int bit) => ref words[(bit >> 6) & (words.Length - 1)];

    /// <summary>
    /// Returns this many cells of a row, at most 64, with the first in the lowest bit. They can lie in two neighbouring words. A shift by
    /// `start` uses only its six lowest bits, which are the place in the word.
    /// </summary>
    ulong Read(int x, int z, int count)
    {
        var start = BitOf(x, z);
        var cells = WordOf(start) >> start | WordOf(start + BitsOfWord) << 1 << ~start;
        return cells & ulong.MaxValue >> BitsOfWord - count;
    }

    public ref struct Found(OccupiedCells cells, HashCell first, HashCell last)
    {
        /// <summary>The occupied cells of a row that are still to be returned, from <see cref="start"/> on.</summary>
        ulong rest;
        int x = first.X - 1, start = last.Z;

        public HashCell Current { get; private set; }

        public readonly Found GetEnumerator() => this;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool MoveNext()
        {
            while (rest == 0)
            {
                start += BitsOfWord;
                if (start > last.Z)
                {
                    start = first.Z;
                    if (++x > last.X)
                        return false;
                }
                rest = cells.Read(x, start, Math.Min(last.Z - start + 1, BitsOfWord));
            }
            Current = new HashCell(x, 0, start + BitOperations.TrailingZeroCount(rest));
            rest &= rest - 1;
            return true;
        }
    }
}
