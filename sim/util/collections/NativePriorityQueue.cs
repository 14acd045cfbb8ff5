namespace Streethaul.Sim;

/// <summary>
/// A priority queue for route searches: the lowest score comes first, and scores can be changed. Elements with equal
/// scores come in a fixed order, because routes depend on it. It can be reused without allocating.
/// </summary>
public sealed class NativePriorityQueue<T>(int capacity)
{
    T[] elements = new T[capacity];
    float[] fScores = new float[capacity];
    int size;

    public bool IsEmpty => size == 0;

    /// <summary>The queue grows when it is full.</summary>
    public void Enqueue(T element, float fScore)
    {
        if (size == elements.Length)
        {
            Array.Resize(ref elements, Math.Max(4, size * 2));
            Array.Resize(ref fScores, elements.Length);
        }
        elements[size] = element;
        fScores[size] = fScore;
        HeapifyUp(size++);
    }

    public T Dequeue()
    {
        if (IsEmpty)
            throw new InvalidOperationException("The queue is empty.");
        var first = elements[0];
        size--;
        elements[0] = elements[size];
        fScores[0] = fScores[size];
        elements[size] = default!;
        HeapifyDown(0);
        return first;
    }

    /// <summary>Does nothing if the element isn't in the queue.</summary>
    public void UpdateFScore(T element, float newFScore)
    {
        var index = IndexOf(element);
        if (index < 0)
            return;
        fScores[index] = newFScore;
        HeapifyUp(index);
        HeapifyDown(index);
    }

    public bool Contains(T element) => IndexOf(element) >= 0;

    public void Clear()
    {
        Array.Clear(elements, 0, size);
        size = 0;
    }

    int IndexOf(T element) => Array.IndexOf(elements, element, 0, size);

    void HeapifyUp(int index)
    {
        while (index > 0)
        {
            var parent = (index - 1) / 2;
            if (fScores[index] >= fScores[parent])
                return;
            Swap(index, parent);
            index = parent;
        }
    }

    void HeapifyDown(int index)
    {
        for (var child = 2 * index + 1; child < size; child = 2 * index + 1)
        {
            if (child + 1 < size && fScores[child + 1] < fScores[child])
                child++;
            if (fScores[index] <= fScores[child])
                return;
            Swap(index, child);
            index = child;
        }
    }

    void Swap(int a, int b)
    {
        (elements[a], elements[b]) = (elements[b], elements[a]);
        (fScores[a], fScores[b]) = (fScores[b], fScores[a]);
    }
}
