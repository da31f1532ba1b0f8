/*
 * Pins down how the pooled lists size, sort, fill and recycle their buffers. Items beyond the size
 * of a list may still lie in its buffer, so the tests look at the buffer and its length as well as
 * at the contents. The pool and the trimming switch are static and shared by all lists of a type
 * or by all lists; the tests that change them put them back in a finally block.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public class PooledListTests
{
    /// <summary>
    /// Has no equality of its own, so arrays of it are compared by reference, and two items with
    /// the same key stay distinguishable.
    /// </summary>
    sealed class Marked(int key, int number) { public int Key => key; public int Number => number; }

    [Fact]
    public void A_list_grows_in_steps_of_36()
    {
        var list = new BetterList<string>();
        Assert.Null(list.buffer);
        for (int i = 0; i < 37; i++)
        {
            list.Add(i.ToString());
            Assert.Equal(i < 36 ? 36 : 72, list.buffer!.Length);
        }
        // A size that is a multiple of 36 still gets one step more: 180 is 5 steps and the buffer
        // has 6, which is 216.
        list.AllocateMoreWithSize(180);
        Assert.Equal(216, list.buffer!.Length);
        // The buffer already holds more than 10, yet it becomes 4096 long.
        list.MakeLargerThan(10);
        Assert.Equal(4096, list.buffer!.Length);
        // Pop leaves "0" to "35". The insertion gives "0", "new", "1" and so on, and removing "0"
        // leaves 36 items, which Trim fits exactly.
        Assert.Equal("36", list.Pop());
        list.Insert(1, "new");
        Assert.True(list.Remove("0"));
        Assert.Equal(["new", "1"], list.ToArray()[..2]);
        list.Trim();
        Assert.Equal((36, 36), (list.size, list.buffer!.Length));
    }

    [Theory]
    [InlineData(20)]
    [InlineData(500)]
    public void Sorting_is_stable(int count)
    {
        var random = new Random(count);
        var list = new BetterList<Marked>();
        // Ten keys for 20 or more items force duplicates. Their order is what is tested, against
        // OrderBy, which is stable.
        for (int i = 0; i < count; i++) list.Add(new(random.Next(10), i));
        var expected = list.OrderBy(static item => item.Key).ToArray();
        list.Sort(static (a, b) => a.Key - b.Key);
        Assert.Equal(expected, list.ToArray());
    }

    [Fact]
    public void Points_are_transformed_by_a_matrix_and_replace_the_old_contents()
    {
        var corners = new BetterListVector3();
        corners.Add(1, 2);
        corners.Add(3, 4, 5);
        var placed = new BetterListVector3();
        for (int i = 0; i < 9; i++) placed.Add(i, i);
        // Scaling comes first, then the shift: (1, 2, 0) becomes (2, 4, 0) and then (3, 4, 0). The
        // nine old points are gone, whereas AddRange below appends.
        placed.AddRangeWithMatrix(corners, Matrix4x4.CreateScale(2) * Matrix4x4.CreateTranslation(1, 0, 0));
        Assert.Equal([new(3, 4, 0), new(7, 8, 10)], placed.ToArray());
        placed.AddRange(corners);
        Assert.Equal(4, placed.size);

        Assert.Throws<NotSupportedException>(() => new BetterListColor32().Add(1, 2, 3));
    }

    [Fact]
    public void Buffers_return_to_the_pool_and_idle_ones_expire()
    {
        using var stage = new Stage();
        BetterList<int>.UsePool = true;
        try
        {
            BetterList<int> first = new(72), second = new(72), third = new();
            var (a, b) = (first.buffer, second.buffer);
            first.Release();
            second.Release();
            Assert.Null(first.buffer);
            // 50 is rounded up to 72, so the list can take a pooled buffer. It gets b, the one
            // released last.
            third.AllocateMoreWithSize(50);
            Assert.Same(b, third.buffer);
            third.Add(7);
            // With the 7 these are 73 items, one too many for 72. The list moves to 108, keeps its
            // contents and gives b back to the pool.
            for (int i = 0; i < 72; i++) third.Add(i);
            Assert.Equal((108, 7), (third.buffer!.Length, third[0]));
            Assert.Same(b, BetterList<int>.GetBufferFromPool(72).buff);

            stage.Step(1, 2);
            BetterList<int>.AgePools();
            // Using the buffer between the two waits means that it has been idle for only 2 of the
            // 4 seconds when the pools are aged again.
            var again = new BetterList<int>(72);
            Assert.Same(a, again.buffer);
            again.Release();
            stage.Step(1, 2);
            BetterList<int>.AgePools();
            Assert.Same(a, new BetterList<int>(72).buffer);

            var idle = Enumerable.Range(0, 3).Select(static _ => new BetterList<int>(144)).ToArray();
            foreach (var list in idle) list.Release();
            stage.Step(1, 4);
            BetterList<int>.AgePools();
            // Three buffers idle for 4 seconds lose just one in this call.
            Assert.Equal(2, BetterList<int>.sPool[144].emptyList.Count);
        }
        finally
        {
            BetterList<int>.UsePool = false;
            BetterList<int>.sPool.Clear();
        }
    }

    [Fact]
    public void Trimming_can_be_set_to_keep_the_buffer()
    {
        var list = new BetterList<int>();
        for (int i = 1; i <= 5; i++) list.Add(i);
        list.size = 2;
        UIHelper.betterListTrimNeverDown = true;
        try { list.Trim(); }
        finally { UIHelper.betterListTrimNeverDown = false; }
        // The buffer stays at 36 and the third slot, which held 3, reads 0: what lies beyond the
        // size has been cleared.
        Assert.Equal((36, 2, 0), (list.buffer!.Length, list[1], list[2]));
    }
}
