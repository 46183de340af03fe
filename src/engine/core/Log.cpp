/*
 * Hands each log line to the sink if one is set, else prints it, dropping debug lines unless
 * CHECKED is defined.
 */
#include "engine/core/Log.h"

#include <cstdio>

static Log::Sink s_sink;

void Log::Write(LogLevel level, std::string_view text) {
    if (s_sink) return s_sink(level, text);
#ifndef CHECKED
    if (level == LogLevel::Debug) return;
#endif
    static const char* names[] = {"debug", "info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.size()), text.data());
}

void Log::SetSink(Sink sink) { s_sink = std::move(sink); }
