using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Runs the tasks of which the building of a tile consists.</summary>
interface ITileTasks
{
    /// <summary>Ends when all tasks are done. Exceptions on worker tasks are added to the list, and the other tasks still run.</summary>
    IEnumerator Run((string Title, Action Work)[] tasks, List<Exception> errors);
}
