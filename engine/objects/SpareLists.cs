namespace Streethaul.Engine;

/// <summary>
/// A pool of lists for temporary use. One list wouldn't do, since the same code may need a second list while the first is still in use.
/// </summary>
sealed class SpareLists<T>
{
    readonly Stack<List<T>> spare = [];

    public Loan Borrow() => new(spare.TryPop(out var list) ? list : [], this);

    public readonly struct Loan(List<T> items, SpareLists<T> owner) : IDisposable
    {
        public List<T> Items => items;

        public void Dispose()
        {
            items.Clear();
            owner.spare.Push(items);
        }
    }
}
