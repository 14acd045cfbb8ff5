/*
 * Runs random operations on the queue beside a plain dictionary of scores, which tells the lowest
 * score at each removal.
 */
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class NativePriorityQueueTest
{
    [Fact]
    public void The_queue_always_returns_the_best_element_first()
    {
        var queue = new NativePriorityQueue<int>(4);
        var scores = new Dictionary<int, float>();
        var random = new Random(1);
        for (var i = 0; i < 5000; i++)
        {
            if (random.Next(3) > 0 || queue.IsEmpty)
            {
                queue.Enqueue(i, scores[i] = random.Next(1000));
                var rescored = scores.Keys.ElementAt(random.Next(scores.Count));
                // The new score may be lower or higher, so the element may have to move either
                // way.
                queue.UpdateFScore(rescored, scores[rescored] = random.Next(1000));
            }
            else
            {
                var best = queue.Dequeue();
                // Scores repeat among 1000 values, so the scores are compared and not the
                // elements.
                Assert.Equal(scores.Values.Min(), scores[best]);
                scores.Remove(best);
                Assert.False(queue.Contains(best));
            }
        }
    }
}
