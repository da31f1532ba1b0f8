using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Diag;

/// <summary>The module under which scripts find <see cref="PerformanceModule"/>.</summary>
public static class StatManager
{
    /// <summary>Lua's memory figure and the object leak check, whose report goes to the performance log.</summary>
    public sealed class PerformanceModule
    {
        const string Separator = "--------------------------------------------- ------------------------------------";

        readonly HashSet<EngineObject> m_object_record = new(ReferenceEqualityComparer.Instance);
        bool m_checking_leaks;

        PerformanceModule() { }

        public static PerformanceModule Instance => field ??= new();

        /// <summary>Kilobytes in use by the Lua state.</summary>
        public int GetLuaCount() => LuaScriptMgr.Instance.LuaGCCount();

        /// <summary>Records all objects that there are. Ignored while a check runs.</summary>
        public void BeginObjectLeakChecks()
        {
            if (m_checking_leaks) return;
            m_checking_leaks = true;
            AssetBundle.CollectUnused();
            m_object_record.UnionWith(ReachableObjects());
        }

        /// <summary>
        /// Writes the objects that were not there at the beginning to the day's log file, and only if the package's settings say
        /// log_by_stream_write = 1. Ignored while no check runs.
        /// </summary>
        public void EndObjectLeakChecks()
        {
            if (!m_checking_leaks) return;
            m_checking_leaks = false;
            var objects = ReachableObjects();
            var gameObjects = objects.FindAll(static found => found is GameObject);

            WriteHeading("GameObject", m_object_record.Count(static found => found is GameObject), gameObjects.Count);
            foreach (var found in gameObjects.Where(IsNew)) JLog.PerformanceLog("name:" + found.Name);
            WriteHeading("Object", m_object_record.Count, objects.Count);
            foreach (var found in objects.Where(IsNew)) JLog.PerformanceLog($"name:{found.Name}  type:{found.GetType().Name}");
            WriteSeparators();
            m_object_record.Clear();
        }

        bool IsNew(EngineObject found) => !m_object_record.Contains(found);

        /// <summary>An asset that nothing refers to is not a leak, but stays listed until it is collected.</summary>
        static List<EngineObject> ReachableObjects()
        {
            GC.Collect();
            return LiveObjects.All();
        }

        static void WriteHeading(string kind, int before, int after)
        {
            WriteSeparators();
            JLog.PerformanceLog($"-----------------------------delta {kind} ------------------------------------");
            JLog.PerformanceLog("-----------------------------before count : " + before);
            JLog.PerformanceLog("-----------------------------after count : " + after);
        }

        static void WriteSeparators()
        {
            for (int i = 0; i < 3; i++) JLog.PerformanceLog(Separator);
        }
    }

    // Records for frame statistics per mark. The client itself fills none of them.

    public enum TimeMarkType
    {
        TMT_TOTAL_FRAME_TIME = 10000000, TMT_MAINLOOP = 11000000, TMT_SCRIPT = 12000000, TMT_GAMENET = 13000000,
        TMT_LUA_MODULE_UPDATE = 90000000, TMT_SCENEMODEL_LOAD = 800000000,
    }

    public record struct FrameRecord(ulong total_time, int call_count, ulong max_call_use_time);

    public record struct StatInterval(float frame_ave, float frame_max_time, int frame_call_count_ave, float frame_call_ave, float frame_call_max_time);

    public record struct TimeMarkInfo(bool is_visit, string mark_name, ulong start_time, int start_count, List<ulong> interval_record,
        bool in_for_record, ulong cur_for_record_time, List<FrameRecord> frame_record_list, StatInterval sil);
}
