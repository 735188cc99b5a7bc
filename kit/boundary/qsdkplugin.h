// The whole boundary of the backend kit, and the only file of it that a client includes.
//
// Everything is called on the thread that called _QSDK_Init, except the three text functions, which any thread may
// call. No exception crosses in either direction: the kit reports errors to the error handler and answers nothing.
//
// Who releases what:
// - A text id belongs to whoever receives it, as an argument or as a result. Id 0 is the empty text and has no owner.
// - A node id that the kit hands out belongs to the client, which may pass it back any number of times and releases it
//   once. The node never changes while it is held, except through "dict_set". Id -1 is no node.
// - An object handle is valid for the life of the process.
//
// The kit reads its tuning from the folder "tuning" beside the code archive or, where there is none, from
// "content/tuning" beside the library. It saves in the folder named by the environment variable DIAMOND_RALLY_SAVES,
// or else in "diamond-rally/saves" of the user's data folder.
#pragma once

#include <stdint.h>

#ifdef __cplusplus
extern "C" {
#endif

typedef int32_t QSDKBool;

enum {
    QSDK_PARAM_UNDEFINED = 0,
    QSDK_PARAM_LONG = 1,
    QSDK_PARAM_DOUBLE = 2, // The value is the bit pattern.
    QSDK_PARAM_STRING = 3,
    QSDK_PARAM_JSON_NODE = 4,
    QSDK_PARAM_OBJECT = 5,
};

enum { QSDK_NO_NODE = -1 };
enum { QSDK_ERROR_MAIN_THREAD = 1, QSDK_ERROR_SCRIPT = 2, QSDK_ERROR_BULK_COMMAND = 4 };
// The last is a warning that the player has to see too.
enum { QSDK_LOG_INFO = 0, QSDK_LOG_WARNING = 1, QSDK_LOG_ERROR = 2, QSDK_LOG_FOR_PLAYER = 256 };

typedef struct QSDKParam {
    int64_t type;
    int64_t value;
} QSDKParam;

// The kit keeps a copy of the table.
typedef struct QSDKCallbackTable {
    void (*errorHandler)(int32_t flags, int64_t messageId, int64_t nativeCallstackId, int64_t scriptCallstackId);
    void (*clearEngineParams)(void);
    void (*addEngineParam)(QSDKParam);
    QSDKParam (*callEngineFunction0)(QSDKParam function);
    QSDKParam (*callEngineFunction1)(QSDKParam function, QSDKParam);
    QSDKParam (*callEngineFunction2)(QSDKParam function, QSDKParam, QSDKParam);
    QSDKParam (*callEngineFunction3)(QSDKParam function, QSDKParam, QSDKParam, QSDKParam);
    QSDKParam (*callEngineFunction4)(QSDKParam function, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
    QSDKParam (*callEngineFunction5)(QSDKParam function, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
    QSDKParam (*callEngineFunction6)(QSDKParam function, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam,
                                     QSDKParam);
    QSDKParam (*callEngineFunctionN)(void);
    QSDKParam (*callEngineMethod0)(QSDKParam object, QSDKParam method);
    QSDKParam (*callEngineMethod1)(QSDKParam object, QSDKParam method, QSDKParam);
    QSDKParam (*callEngineMethod2)(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam);
    QSDKParam (*callEngineMethod3)(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam);
    QSDKParam (*callEngineMethod4)(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
    QSDKParam (*callEngineMethod5)(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam,
                                   QSDKParam);
    QSDKParam (*callEngineMethod6)(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam,
                                   QSDKParam, QSDKParam);
    QSDKParam (*callEngineMethodN)(void);
    void (*logWatcher)(int32_t type, int64_t messageId);
} QSDKCallbackTable;

// Each completion is called once, from a later _QSDK_AppUpdate. An apiError of "0" means none.
typedef void (*QSDKRequestCompletion)(QSDKBool isSuccess, const char* apiError);
typedef void (*QSDKInstallationCompletion)(QSDKBool isSuccess, const char* installationId);
typedef void (*QSDKTeamCompletion)(QSDKBool isSuccess, const char* apiError, const char* teamId);

#pragma GCC visibility push(default)

// Life cycle. A second _QSDK_Init starts afresh, as a new process would. Here and below, a text that is copied into a
// buffer has exactly the announced size and no terminator.
void _QSDK_Init(const char* appName, uint32_t appVersion, const char* codeArchivePath, QSDKBool verbose,
                const QSDKCallbackTable* callbacks, uint32_t vireoVersion, QSDKBool waitForDebugger);
void _QSDK_Reinit(const QSDKCallbackTable* callbacks);
void _QSDK_AppCreated(void);
void _QSDK_AppStarted(void);
void _QSDK_AppUpdate(double time, double deltaTime);
void _QSDK_AppFocus(QSDKBool hasFocus);
void _QSDK_AppPause(QSDKBool isPaused);
void _QSDK_AppQuit(void);
void _QSDK_AppDestroyed(void);
void _QSDK_PresentToast(const char* message);
int64_t _QSDK_GetVersionStringBufferSize(void);
void _QSDK_GetVersionString(char* buffer, int64_t size);

// Installation and team. Creating a team calls the team's completion and then the request's.
void _QSDK_SetInstallationId(const char* installationId);
QSDKBool _QSDK_LoadInstallationId(void);
void _QSDK_CreateInstallation(QSDKInstallationCompletion);
void _QSDK_SetTeamId(const char* teamId);
void _QSDK_AddKeychainTeamId(const char* teamId);
int64_t _QSDK_GetTeamIdStringBufferSize(void);
void _QSDK_GetTeamIdString(char* buffer, int64_t size);
void _QSDK_CreateTeam(QSDKTeamCompletion, QSDKRequestCompletion);
void _QSDK_CreateTeamExtraData(QSDKTeamCompletion, QSDKRequestCompletion, const char* extraData);
void _QSDK_DeleteTeam(void);

// Caches
void _QSDK_ClearTuningSignature(void);
void _QSDK_ClearCachedDocs(void);
void _QSDK_ClearCachedViews(void);

// Command queue
void _QSDK_NimbusBulkCommandQueue_Initialize(void);
void _QSDK_NimbusBulkCommandQueue_ResetTuningOutOfSync(void);
void _QSDK_NimbusBulkCommandQueue_Pause(QSDKBool isPaused);
void _QSDK_NimbusBulkCommandQueue_SetNetworkPaused(QSDKBool isPaused);
QSDKBool _QSDK_NimbusBulkCommandQueue_ContainsOldVersionCommands(void);
void _QSDK_NimbusBulkCommandQueue_PostCommands(const char* reason, const char* session, QSDKRequestCompletion);
void _QSDK_NimbusBulkCommandQueue_PostCommandsNoCallback(const char* reason, const char* session);

// Server time
QSDKBool _QSDK_NimbusTimeManagerIsValid(void);
QSDKBool _QSDK_NimbusTimeManagerNeedServerSync(void);
void _QSDK_NimbusTimeManagerTryInit(void);
void _QSDK_NimbusTimeManagerInit(void);
void _QSDK_NimbusTimeManagerSave(void);
double _QSDK_NimbusTimeManagerGetServerTime(void);
double _QSDK_NimbusTimeManagerGetServerTimeOffset(void);

// Texts. The pointer is valid until the id is released, and never null.
int64_t _QSDK_RegisterString(const char* text);
const char* _QSDK_GetRegisteredString(int64_t id);
void _QSDK_UnregisterString(int64_t id);

// Script calls. The N forms take the prepared list: what the other forms take, in the same order. The function
// "GetHandleCounts" answers {"Nodes", "Texts", "BadReleases"}: the ids that are out, not counting the answer itself,
// and how often one was released that was not.
void _QSDK_ClearParams(void);
void _QSDK_AddParam(QSDKParam);
QSDKParam _QSDK_CallFunction0(QSDKParam function);
QSDKParam _QSDK_CallFunction1(QSDKParam function, QSDKParam);
QSDKParam _QSDK_CallFunction2(QSDKParam function, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallFunction3(QSDKParam function, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallFunction4(QSDKParam function, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallFunction5(QSDKParam function, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallFunction6(QSDKParam function, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallFunctionN(void);
QSDKParam _QSDK_CallStaticMethod0(QSDKParam className, QSDKParam method);
QSDKParam _QSDK_CallStaticMethod1(QSDKParam className, QSDKParam method, QSDKParam);
QSDKParam _QSDK_CallStaticMethod2(QSDKParam className, QSDKParam method, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallStaticMethod3(QSDKParam className, QSDKParam method, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallStaticMethod4(QSDKParam className, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallStaticMethod5(QSDKParam className, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam,
                                  QSDKParam);
QSDKParam _QSDK_CallStaticMethod6(QSDKParam className, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam,
                                  QSDKParam, QSDKParam);
QSDKParam _QSDK_CallStaticMethodN(void);
QSDKParam _QSDK_CallMethod0(QSDKParam object, QSDKParam method);
QSDKParam _QSDK_CallMethod1(QSDKParam object, QSDKParam method, QSDKParam);
QSDKParam _QSDK_CallMethod2(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallMethod3(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallMethod4(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallMethod5(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam);
QSDKParam _QSDK_CallMethod6(QSDKParam object, QSDKParam method, QSDKParam, QSDKParam, QSDKParam, QSDKParam, QSDKParam,
                            QSDKParam);
QSDKParam _QSDK_CallMethodN(void);

// Documents and nodes. An index also reaches the members of an object, in order. Keys are joined by single blanks.
QSDKBool _QSDK_GetJSONDocRootIsLoaded(const char* type, const char* id);
int64_t _QSDK_GetJSONDocRootId(const char* type, const char* id);
int64_t _QSDK_GetJSONTuningRootId(const char* key);
int64_t _QSDK_GetJSONNodeIdWithKey(int64_t node, const char* key);
int64_t _QSDK_GetJSONNodeIdWithIndex(int64_t node, int64_t index);
int64_t _QSDK_GetJSONNodeIdWithPreparedParams(int64_t node);
void _QSDK_RemoveJSONNodeId(int64_t node);
QSDKBool _QSDK_GetJSONNode_HasKey(int64_t node, const char* key);
QSDKBool _QSDK_GetJSONNode_ItemIn(int64_t node, const char* key);
QSDKBool _QSDK_GetJSONNode_IsArray(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsBool(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsNull(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsNumber(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsDouble(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsLong(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsObject(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsString(int64_t node);
QSDKBool _QSDK_GetJSONNode_IsValid(int64_t node);
int64_t _QSDK_GetJSONNode_GetChildCount(int64_t node);
QSDKBool _QSDK_GetJSONNode_GetBool(int64_t node);
double _QSDK_GetJSONNode_GetFloat(int64_t node);
int64_t _QSDK_GetJSONNode_GetInt(int64_t node);
int64_t _QSDK_GetJSONNode_GetKeysBufferSize(int64_t node);
void _QSDK_GetJSONNode_GetKeys(int64_t node, char* buffer, int64_t size);
int64_t _QSDK_GetJSONNode_GetStringBufferSize(int64_t node);
void _QSDK_GetJSONNode_GetString(int64_t node, char* buffer, int64_t size);

// Statistics. The tags are ",key=value" for each tag, and end with a zero byte.
void _QSDK_StatsSetConfig(float maxFrequency, float throttlingStart, float throttlingMax);
void _QSDK_StatsIncrement(const char* key, const char* tags, float frequency);
void _QSDK_StatsDecrement(const char* key, const char* tags, float frequency);
void _QSDK_StatsCount(const char* key, int32_t delta, const char* tags, float frequency);
void _QSDK_StatsGauge(const char* key, float value, const char* tags, float frequency);
void _QSDK_StatsHistogram(const char* key, float value, const char* tags, float frequency);
void _QSDK_StatsTiming(const char* key, int32_t milliseconds, const char* tags, float frequency);

#pragma GCC visibility pop

#ifdef __cplusplus
}
#endif
