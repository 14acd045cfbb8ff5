/*
 * Checks the reflection searches of ZVUtils on tiny types declared here, whose members differ just
 * enough to tell one filter from the next. The searches return reflection objects. Two of the
 * tests turn these into readable signatures and compare complete lists, so order and formatting
 * count as much as the hits. The expected lists mirror the declarations, so a new method in Crate
 * or a changed parameter name means updating them too.
 */
using System.Reflection;
using Streethaul.Engine;
using Streethaul.Util;
using Xunit;
using Flags = Streethaul.Util.ZVUtils.Flags;

namespace Streethaul.Tests;

public class MethodSearchTest
{
    class Crate
    {
        public int Weigh() => 1;
        public int Weigh(int pallets) => pallets;
        public int Stack(object onto) => 0;
        public string Label() => "";
    }

    sealed class HeavyCrate : Crate;

    [Fact]
    public void Methods_are_found_by_their_parameters_and_return_type()
    {
        // A null list of parameters leaves them unfiltered, while an empty list accepts only
        // methods without parameters. So null finds both Weigh overloads and Stack, and [] finds
        // Weigh() alone.
        string[] Found(Type returns, Type[]? takes, bool exact) =>
            [.. ZVUtils.GetMethods(typeof(Crate), returns, takes, Flags.InstancePublicDeclaredOnly, exact)
                .Select(m => ZVUtils.GetFullName(m))];
        Assert.Equal(["Weigh()", "Weigh(int pallets)", "Stack(object onto)"], Found(typeof(int), null, true));
        Assert.Equal(["Weigh()"], Found(typeof(int), [], true));
        Assert.Equal(["Label()"], Found(typeof(string), [], false));
        Assert.Empty(Found(typeof(int), [typeof(string)], true));
        // A string can be passed as an object, so the loose search accepts Stack. Weigh(int
        // pallets) still fails, because a string is no int.
        Assert.Equal(["Stack(object onto)"], Found(typeof(int), [typeof(string)], false));
    }

    [Fact]
    public void Extension_methods_are_found_by_the_type_that_they_extend()
    {
        string[] Found(Type type, bool exact) =>
            [.. ZVUtils.GetExtensionMethods(
                type,
                typeof(CrateMethods).Assembly,
                typeof(List<int>),
                typeof(int),
                [typeof(int)],
                Flags.Public,
                exact)
                .Where(m => ZVUtils.IsDeclaredIn(m, typeof(CrateMethods))).Select(m => ZVUtils.GetFullName(m))];
        Assert.Equal(["[ext] CountAbove(int limit)"], Found(typeof(List<int>), false));
        // CountAbove extends IEnumerable<int>. A List<int> only converts to that, which an exact
        // search refuses.
        Assert.Empty(Found(typeof(List<int>), true));
        Assert.Equal(["[ext] CountAbove(int limit)"], Found(typeof(IEnumerable<int>), true));
    }

    [Fact]
    public void A_method_found_through_a_derived_type_equals_that_of_its_base()
    {
        var own = typeof(Crate).GetMethod("Label")!;
        var inherited = typeof(HeavyCrate).GetMethod("Label")!;
        // Reflection keeps the type through which a method was looked up, so plain equality fails
        // although both objects describe the same Label.
        Assert.NotEqual(own, inherited);
        Assert.True(ZVUtils.AreMethodsEqualForDeclaringType(own, inherited));
        Assert.False(ZVUtils.AreMethodsEqualForDeclaringType(own, typeof(Crate).GetMethod("Weigh", [])!));
        // Label counts for HeavyCrate although Crate declares it, but the ToString that Crate
        // merely inherits from object doesn't count.
        Assert.Equal(
            (true, false),
            (ZVUtils.IsMethodImplemented(typeof(HeavyCrate), "Label", []), ZVUtils.IsMethodImplemented(typeof(Crate), "ToString", [])));
    }

    [Fact]
    public void Members_are_collected_up_to_a_given_base_and_types_know_their_ancestors()
    {
        // The given base is itself excluded, so a search from Crate up to Crate has nothing to
        // collect.
        Assert.Empty(ZVUtils.GetAllMembers(typeof(Crate), typeof(Crate)));
        Assert.Contains(ZVUtils.GetAllMembers(typeof(HeavyCrate)), member => member.Name == "Weigh");
        Assert.Equal([typeof(int)], ZVUtils.GetParentGenericArguments(typeof(Numbers), typeof(List<>)));
        Assert.Equal([typeof(HeavyCrate)], ZVUtils.GetConcreteChildren(typeof(Crate)));
        var error = Assert.Throws<NotSupportedException>(() => ZVUtils.IsStatic(typeof(Host)
            .GetMembers(BindingFlags.Public | BindingFlags.Instance)
            .First(member => member.MemberType == MemberTypes.Event)));
        Assert.EndsWith("MemberType was Event but only fields, properties and methods are supported.", error.Message);
    }

    sealed class Numbers : List<int>;
}

static class CrateMethods
{
    public static int CountAbove(this IEnumerable<int> numbers, int limit) => numbers.Count(n => n > limit);
}
