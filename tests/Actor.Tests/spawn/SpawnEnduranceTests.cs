/*
 * Runs a long random session in which models are created, changed and destroyed while bundles
 * vanish or break, caches are cleared and time leaps ahead. Lua chooses the actions on six slots,
 * and the C# loop chooses the disturbances and checks the visible skinned models after each frame.
 * When the loop ends, the files are made whole, the script is told to stop, the remaining models
 * must arrive, and then everything is destroyed. This order matters, since the leak checks at the
 * end make sense only with nothing left in use.
 */
using System.Runtime.CompilerServices;
using Client.Actor;
using Client.Start;
using EbonEngine;
using static Actor.Tests.Spawning;

namespace Actor.Tests;

public class SpawnEnduranceTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void With_changing_files_and_low_memory_every_shown_model_is_complete_and_nothing_leaks(int seed) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        // One act picks a slot: an empty one gets a model, a full one is destroyed one time in
        // three, and otherwise a dummy is retried or the outfit changed. maybeAct serves as frame
        // hook and as callback, so actions can start inside other actions. That is why the slot is
        // compared again after ChangeElement, whose callback may have emptied it. Double braces
        // mark C# values, which leaves single ones for Lua tables.
        game.Run($$"""
            math.randomseed({{seed}})
            local function pick(list) return list[math.random(#list)] end
            local names = { "hero", "hero", "hero", "slime", "chest", "horse", "guard" }
            local meshes, materials = { "", "hero_hat", "hero_robe", "hero_legs" }, { "", "hero_red", "hero_skin", "hero_cloth" }
            slots = {}
            local function maybeAct() if busy and math.random(3) == 1 then act() end end
            function act()
              local at = math.random(6)
              local slot = slots[at]
              if not slot then
                local kind, anim = pick(names), pick { "hero_anim", "hero_split" }
                local info = looks[kind](anim)
                info:setRapidCreate(math.random(3) == 1)
                slot = { kind = kind }
                slots[at] = slot
                slot.model = ModelDataManager.GetInstance():CreateModelData(at, kinds[kind], maybeAct, info, math.random(8) == 1, maybeAct)
              elseif math.random(3) == 1 then
                slots[at] = nil
                slot.model:Destroy(math.random(2) == 1)
              elseif slot.model:IsUsingDummy() then
                slot.model:UseBackNormalRes(maybeAct)
              elseif slot.model:GetInstanceObj() and slot.kind == "slime" then
                slot.model:ChangeMaterial(pick { "slime_red", "slime_skin" })
              elseif slot.model:GetInstanceObj() and slot.kind == "hero" then
                local material = pick(materials)
                local parts = { { pick { "body", "hat", "legs" }, material ~= "" and pick(meshes) or "", material }, { "head", "hero_head", "" } }
                slot.model:ChangeElement(look(parts, math.random(4) == 1 and "hero_bone" or nil, pick { "", "hero_anim", "hero_split" }), maybeAct)
                if slots[at] == slot then slot.model:GetAnimateLength(pick { "run", "attack" }) end
              end
            end
            busy = true
            everyFrame = maybeAct
            """);
        var random = new Random(seed);
        string folder = Path.Combine(Application.Folders.Package, "assetbundle/android/model");
        // The contents are read while all files are whole, to restore them later. Sorting makes a
        // seed pick the same files wherever the folder lists them in another order.
        var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order()
            .Select(static path => (Path: path, Bytes: File.ReadAllBytes(path))).ToArray();
        var lost = files[0];
        int seen = 0;
        // Holds its keys weakly, so recording a spawn does not keep it alive, and an entry that
        // remains at the end means something else does.
        ConditionalWeakTable<object, object?> spawns = [];
        // Slow workers show fewer models per frame, so the run goes on at their pace until enough have been checked.
        for (int frame = 0; frame < 6000 || seen < 1000 && frame < 100_000; frame++)
        {
            // Past the 6000 planned frames, real time matters more than frames: the pause lets
            // worker threads finish their loads.
            if (frame >= 6000) Thread.Sleep(1);
            if (frame % 40 == 0)
            {
                // At most one file is broken at a time: the previous one is restored before the
                // next is deleted or cut to 20 bytes. At frame 0 this rewrites the first file
                // unchanged.
                Put(lost.Path, lost.Bytes);
                lost = files[random.Next(files.Length)];
                Put(lost.Path, random.Next(2) == 0 ? null : lost.Bytes[..20]);
            }
            if (frame % 10 == 0) Watch(spawns);
            if (random.Next(15) == 0) yClientProxy.ImmediateClearCache();
            // About one frame in ten lasts 200 seconds, so that idle assets expire in the middle
            // of loads and changes.
            game.Step(1, random.Next(10) == 0 ? 200 : ModelGame.FrameSeconds);
            foreach (var skin in GameObject.FindAll<SkinnedMeshRenderer>())
            {
                // Counts renderers per frame, not different models: three models visible for ten
                // frames add 30.
                seen++;
                Assert.NotNull(skin.SharedMesh);
                Assert.All(skin.SharedMaterials, static material => Assert.True(material != null && TextureOf(material) is not null));
                Assert.DoesNotContain(skin.Bones, static bone => bone == null);
                Assert.NotNull(skin.GameObject.Get<Animator>()!.Controller);
            }
        }
        // Without this bound the test could pass although hardly any model was ever shown and
        // checked.
        Assert.InRange(seen, 1000, int.MaxValue);

        // No look is stuck: with all files in place, everyone gets a real object.
        Put(lost.Path, lost.Bytes);
        // Callbacks still under way now do nothing, so the set of slots no longer changes.
        game.Run("busy = false");
        game.StepUntil(() =>
        {
            // The request is repeated on each check, since an attempt that began with a broken
            // file may fail even now.
            game.Run("for _, slot in pairs(slots) do slot.model:UseBackNormalRes(nil) end");
            return game.Eval<bool>("(function() for _, slot in pairs(slots) do if not slot.model:GetInstanceObj() "
                + "then return false end end return true end)()");
        }, "all models arrive");
        game.Run("for _, slot in pairs(slots) do slot.model:Destroy() end");
        TemplateTests.ReleaseEverything(game);
        Assert.Equal(0, game.CountLogged("Exception:"));
        Assert.All(TemplateFactoryManager.GetInstance().GetAllTemplateFactory().Values,
            static factory => Assert.True(factory.IsEmpty() && factory.GetRefCount() == 0));
        // Must come after all models and looks are released, as the collection can only clear
        // spawns that nothing references any more.
        GC.Collect();
        Assert.Empty(spawns);
    });

    /// <summary>
    /// Records the spawn objects of the models alive now. Ids without a model or without a spawn
    /// are skipped, and TryAdd accepts those already recorded. As a separate method it leaves no
    /// local reference in the test that could keep a spawn alive through the final collection.
    /// </summary>
    static void Watch(ConditionalWeakTable<object, object?> spawns)
    {
        for (int id = 0; id <= ModelDataManager.Instance.mIdCount; id++)
            if (ModelDataManager.Instance.GetModelData(id)?.ObjectSpawn is { } spawn) spawns.TryAdd(spawn, null);
    }

    /// <summary>Writes a new file, so that an open bundle keeps its contents. Null deletes the file.</summary>
    static void Put(string path, byte[]? bytes)
    {
        // Deleting a file that is already gone does nothing, so this also works for the one
        // removed in the round before.
        File.Delete(path);
        if (bytes is not null) File.WriteAllBytes(path, bytes);
    }
}
