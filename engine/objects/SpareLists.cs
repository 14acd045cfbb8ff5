namespace Streethaul.Engine;

/// <summary>Lends lists for a walk that may start another walk of its kind, so that neither allocates.</summary>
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
