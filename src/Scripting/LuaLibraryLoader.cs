using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// Loads the Lua library with free address space around it. LuaJIT must place machine code within 1 GiB of the library, and
/// retries expensively for every trace that finds no room. At the default load address, the .NET runtime has reserved nearly all
/// of that range.
/// </summary>
static unsafe class LuaLibraryLoader
{
    const ulong Room = 4UL << 30, Smallest = 128 << 10;
    const int NoAccess = 0, PrivateAnonymousUnbacked = 0x4022, Now = 2, Global = 0x100;

    [DllImport("libc")] static extern nint dlopen(byte* file, int flags);
    [DllImport("libc")] static extern nint mmap(nint address, ulong length, int protection, int flags, int file, nint offset);
    [DllImport("libc")] static extern int munmap(nint address, ulong length);

    /// <summary>Loads with global symbols, which Lua's C modules need. Returns 0 if the library is not found.</summary>
    public static nint Load(string name)
    {
        // The kernel maps into the highest gap that fits, so temporarily fill all gaps above a large one.
        var closed = new List<(nint Address, ulong Length)>();
        nint wide = Reserve(Room);
        if (wide != -1)
        {
            for (ulong length = Room / 2; length >= Smallest; length /= 2)
                while (Reserve(length) is var gap and not -1)
                {
                    closed.Add((gap, length));
                    if (gap < wide) break;
                }
            munmap(wide, Room);
        }
        fixed (byte* file = System.Text.Encoding.UTF8.GetBytes(name + "\0"))
        {
            nint library = dlopen(file, Now | Global);
            foreach (var (address, length) in closed) munmap(address, length);
            return library;
        }

        static nint Reserve(ulong length) => mmap(0, length, NoAccess, PrivateAnonymousUnbacked, -1, 0);
    }
}
