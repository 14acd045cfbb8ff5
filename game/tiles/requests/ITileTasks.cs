using System.Collections;

namespace Streethaul.Tiles;

/// <summary>One of the tasks of which the building of a tile consists. Its title is for error messages.</summary>
readonly record struct NamedWork(string Title, Action Work);

/// <summary>Runs the tasks of which the building of a tile consists.</summary>
interface ITileTasks
{
    /// <summary>Ends when all tasks are done. Exceptions on worker tasks are added to the list, and the other tasks still run.</summary>
    IEnumerator Run(NamedWork[] tasks, List<Exception> errors);
}
